import { useSubmit } from '@/composables/useSubmit'
import { StudentEntity } from '@/entities/StudentEntity'
import { dateTimeOf } from '@/helpers/days'
import { EventBus } from '@/helpers/EventBus'
import { t, tCount } from '@/locales/I18n'
import { StudentsApi } from '@/services/StudentsApi'
import { useStudentsDirectoryStore } from '@/stores/studentsDirectory'

/** Wherever it was done, no place shows the student as before. */
export function showArchived(id: number) {
  StudentEntity.update(id, { deletedAt: dateTimeOf(new Date()) })
  useStudentsDirectoryStore().closeStudent(id)
  EventBus.emit('student-archived', id)
}

/** Said behind "Archive" where the credit that the student has cost comes back with it. */
export const refundText = (student: { createdUsingCredits: boolean; deletionWillRefundCredits: boolean }) =>
  student.createdUsingCredits && student.deletionWillRefundCredits
    ? ` (${tCount('label.credits_will_be_refunded', 1, { credits: 1 })})`
    : ''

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
      showArchived(id)
      return reload(id)
    },
    failed(refusal, id) {
      if (refusal) return reload(id)
    },
  })
  return { archiving, archive }
}
