import { computed, ref } from 'vue'
import { showConfirm, type Question } from '@/helpers/NativeDialogs'
import type { Answer, Refusal } from '@/services/answers'
import { useInstantChange } from './useInstantChange'

interface Switch {
  /** As it is stored. */
  isOn: () => boolean
  /** Asked before it is switched. */
  question?: (isOn: boolean) => Question | false | undefined
  send: (isOn: boolean) => Promise<Answer<unknown> | false>
  /** Stores it. */
  saved: (isOn: boolean) => unknown
  /** Where a refusal is told, when not in a message on screen. */
  tell?: (refusal: Refusal) => unknown
}

/** A switch that is saved at once. It stands where the user has put it until that has ended, and then where it is stored. */
export function useSwitch({ isOn, question, send, saved, tell }: Switch) {
  const wished = ref<boolean>()
  const position = computed(() => wished.value ?? isOn())

  const { busy, change } = useInstantChange<{ isOn: boolean }, unknown>(
    { find: () => ({ isOn: isOn() }), update: (_, { isOn }) => (wished.value = isOn) },
    {
      async send(_, { isOn = false }) {
        const answer = await send(isOn)
        if (answer) saved(isOn)
        return answer
      },
      tell,
    },
  )

  async function set(next: boolean | null) {
    const isOn = Boolean(next)
    wished.value = isOn
    const asked = question?.(isOn)
    if (!asked || (await showConfirm(asked))) await change(0, { isOn })
    if (!busy.value) wished.value = undefined
  }

  return { position, busy, set }
}
