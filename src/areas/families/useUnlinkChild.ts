import { useSubmit } from '@/composables/useSubmit'
import { Child } from '@/entities'
import { t } from '@/locales/I18n'
import { ChildrenApi } from '@/services/ChildrenApi'

/** Takes a child off a parent's account, after a question. */
export const useUnlinkChild = (done?: (id: number) => unknown) =>
  useSubmit({
    question: (_: number) => ({
      text: t('messages.are_your_sure_unlink_child'),
      action: t('btn.unlink'),
      isDestructive: true,
    }),
    send: (id: number) => ChildrenApi.unlinkStudentFromParent(id),
    done: (_, id) => {
      Child.delete(id)
      return done?.(id)
    },
  })
