import { useSubmit } from '@/composables/useSubmit'
import { TeacherEntity } from '@/entities/TeacherEntity'
import { t } from '@/locales/I18n'
import { TeachersApi } from '@/services/TeachersApi'

/** Deletes an instructor after a question. Calendars and choices then offer the others alone. */
export function useDeleteTeacher(done?: () => unknown) {
  return useSubmit({
    question: (_: TeacherEntity) => ({
      text: t('messages.are_your_sure_delete'),
      action: t('btn.delete'),
      isDestructive: true,
    }),
    send: ({ id }) => TeachersApi.destroy(id),
    async done(_, { id }) {
      await done?.()
      TeacherEntity.delete(id)
    },
  })
}
