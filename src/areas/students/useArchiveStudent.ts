import { tellNoAnswer } from '@/composables/tellNoAnswer'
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
  const { busy: archiving, submit } = useSubmit({
    send: (id: number) => StudentsApi.destroy(id),
    done(_, id) {
      StudentEntity.update(id, { deletedAt: dateTimeOf(new Date()) })
      return reload(id)
    },
    failed(refusal, id) {
      tellNoAnswer(refusal)
      if (refusal) return reload(id)
    },
  })
  const archive = async (id: number) =>
    (await showConfirm(t('btn.confirm'), t('messages.are_your_sure_archive'))) && submit(id)

  return { archiving, archive }
}
