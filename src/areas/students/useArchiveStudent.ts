import { useSubmit } from '@/composables/useSubmit'
import { StudentEntity } from '@/entities/StudentEntity'
import { dateTimeOf } from '@/helpers/days'
import { showConfirm } from '@/helpers/NativeDialogs'
import { t } from '@/locales/I18n'
import { StudentsApi } from '@/services/StudentsApi'

/**
 * Archives a student after a question. Then, and when the service refuses, the screen reads anew what it shows: somebody
 * else may have been first.
 */
export function useArchiveStudent(reload: (id: number) => unknown) {
  const { busy: archiving, submit: archive } = useSubmit({
    send: async (id: number) =>
      (await showConfirm(t('btn.confirm'), t('messages.are_your_sure_archive'))) && StudentsApi.destroy(id),
    done(_, id) {
      StudentEntity.update(id, { deletedAt: dateTimeOf(new Date()) })
      return reload(id)
    },
    failed: (refusal, id) => refusal && reload(id),
  })
  return { archiving, archive }
}
