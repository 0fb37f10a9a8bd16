import { useSubmit } from '@/composables/useSubmit'
import { StudentEntity } from '@/entities/StudentEntity'
import { dateTimeOf } from '@/helpers/days'
import { t } from '@/locales/I18n'
import { StudentsApi } from '@/services/StudentsApi'

/**
 * Archives a student after a question. Then, and when the service refuses, the screen reads anew what it shows: somebody
 * else may have been first.
 */
export function useArchiveStudent(reload: (id: number) => unknown) {
  const { busy: archiving, submit: archive } = useSubmit({
    question: (_: number) => ({
      text: t('messages.are_your_sure_archive'),
      action: t('btn.archive'),
      isDestructive: true,
    }),
    send: (id: number) => StudentsApi.destroy(id),
    done(_, id) {
      StudentEntity.update(id, { deletedAt: dateTimeOf(new Date()) })
      return reload(id)
    },
    failed(refusal, id) {
      if (refusal) return reload(id)
    },
  })
  return { archiving, archive }
}
