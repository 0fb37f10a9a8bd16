import { computed, ref, shallowRef, watch, type Ref } from 'vue'
import { useLoad } from '@/composables/useLoad'

/**
 * What a widget has loaded for a choice of the user, such as a period. Another choice begins anew: what was there is not its
 * answer. `refresh` asks for the same again, quietly.
 */
export function useChoice<Choice extends string | number, T>(
  first: Choice,
  send: Parameters<typeof useLoad<T, [Choice]>>[0],
  taken?: (answer: T) => unknown,
) {
  const choice = ref(first) as Ref<Choice>
  const answer = shallowRef<T>()
  const { loading, failed, load, refresh } = useLoad(send, (loaded) => {
    answer.value = loaded
    taken?.(loaded)
  })
  const reload = () => load(choice.value)
  watch(choice, () => {
    answer.value = undefined
    void reload()
  })
  void reload()
  const faces = computed(() => ({
    busy: loading.value,
    failed: failed.value,
    isEmpty: !answer.value,
    onRetry: reload,
  }))
  return { choice, answer, faces, refresh }
}
