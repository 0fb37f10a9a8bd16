import { ref } from 'vue'
import { Child } from '@/entities'
import { t } from '@/locales/I18n'
import { ChildrenApi } from '@/services/ChildrenApi'
import { useSubmit } from '@/composables/useSubmit'

/** Takes a child off a parent's account, after a question. */
export function useUnlinkChild(done?: (id: number) => unknown) {
  /** The child that is being unlinked; one at a time. */
  const unlinking = ref<number | null>(null)

  const { submit } = useSubmit({
    question: (_: number) => ({
      text: t('messages.are_your_sure_unlink_child'),
      action: t('btn.unlink'),
      isDestructive: true,
    }),
    send: (id: number) => ChildrenApi.unlinkStudentFromParent(id),
    done: async (_, id) => {
      Child.delete(id)
      await done?.(id)
    },
  })

  async function unlink(id: number) {
    unlinking.value = id
    await submit(id)
    unlinking.value = null
  }

  return { unlinking, unlink }
}
