import { openBrowser } from '@/bridge/browser'
import { useSubmit } from '@/composables/useSubmit'
import type { Answer } from '@/services/answers'

/** Opens the page of the payment provider whose address the service gives. */
export const useProviderPage = (ask: () => Promise<Answer<{ url?: string }> | false>) =>
  useSubmit({
    async send() {
      const answer = await ask()
      return answer && answer.data.url ? { data: answer.data.url } : false
    },
    done: openBrowser,
  })
