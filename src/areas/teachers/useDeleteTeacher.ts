import { useSubmit } from '@/composables/useSubmit'
import { TeacherEntity } from '@/entities/TeacherEntity'
import { deletion } from '@/helpers/NativeDialogs'
import { TeachersApi } from '@/services/TeachersApi'

/** Deletes an instructor after a question. Calendars and choices then offer the others alone. */
export function useDeleteTeacher() {
  return useSubmit({
    question: deletion,
    send: ({ id }: TeacherEntity) => TeachersApi.destroy(id),
    done: (_, { id }) => void TeacherEntity.delete(id),
  })
}
