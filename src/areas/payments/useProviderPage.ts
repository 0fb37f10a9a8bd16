import { openBrowser } from '@/bridge/browser'
import { useScreenSignal } from '@/composables/useScreenSignal'
import { useSubmit } from '@/composables/useSubmit'
import type { Answer } from '@/services/answers'

/** Opens the page of the payment provider whose address the service gives. Whoever has gone elsewhere meanwhile stays there. */
export function useProviderPage(ask: () => Promise<Answer<{ url?: string }> | false>) {
  const left = useScreenSignal()
  return useSubmit({
    async send() {
      const answer = await ask()
      return answer && answer.data.url ? { data: answer.data.url } : false
    },
    done: (address) => left.aborted || openBrowser(address),
  })
}
