import { useSubmit } from '@/composables/useSubmit'
import { StudentEntity } from '@/entities/StudentEntity'
import { FileSaver } from '@/helpers/FileSaver'
import { StudentsApi } from '@/services/StudentsApi'

/** Saves the sheet with a student's first password. */
export function useAccessDataSheet() {
  const { submit } = useSubmit({
    send: ({ id }: StudentEntity) => StudentsApi.downloadOnTimePassword(id),
    done: (sheet, { fullName }) =>
      new FileSaver([sheet]).setType('application/pdf').saveToDevice(`Einmalpasswort ${fullName}`),
  })

  /** The row remembers that its sheet is on the way: a menu that asked for it closes meanwhile. */
  return async (student: StudentEntity) => {
    StudentEntity.update(student.id, { loadingOneTimePasswordPDF: true })
    await submit(student)
    StudentEntity.update(student.id, { loadingOneTimePasswordPDF: false })
  }
}
