import { AppointmentEntity, participantId } from '@/entities/AppointmentEntity'
import { LessonType } from '@/entities/LessonType'
import { isMissed } from '@/entities/missedLessons'
import { StudentEntity } from '@/entities/StudentEntity'
import { TeacherEntity } from '@/entities/TeacherEntity'
import type { AppointmentForm } from '@/stores/appointments'

/** What each form of the dialog may ask about the appointment in it. */

export const storedAppointment = ({ id }: AppointmentForm) => AppointmentEntity.find(id)

/** The stored placeholder that is being turned into an appointment of another type. */
export function createdPlaceholder(form: AppointmentForm) {
  const stored = storedAppointment(form)
  return stored?.type === 'PLACEHOLDER' && form.type !== 'PLACEHOLDER' ? stored : null
}

/** Saving creates it; a placeholder that becomes something else counts as new. */
export const isNew = (form: AppointmentForm) => !form.id || createdPlaceholder(form) !== null

/** Minutes that somebody has typed stay, whatever is chosen after them. */
export const isLengthTyped = ({ edits }: AppointmentForm) => edits.some(({ name }) => name === 'duration')

/** The one student whom the appointment is for: of a requested placeholder, the one whose request is picked. */
export function studentOf({ type, studentsIds, placeholderRequestedStudent }: AppointmentForm) {
  if (type === 'PLACEHOLDER') return StudentEntity.find(placeholderRequestedStudent)
  const [first] = type === 'PRACTICE' || type === 'SIMULATOR' ? studentsIds : []
  return first === undefined ? null : StudentEntity.find(participantId(first))
}

/** Whoever books online needs a price list for everything that may cost money. */
export const hasNoPriceList = (student: StudentEntity | null) =>
  Boolean(student?.quorvia && !student.priceCategoryId)

export const hasDeletedStudent = (form: AppointmentForm) =>
  form.type !== 'PLACEHOLDER' && Boolean(studentOf(form)?.isDeleted)

/** What took place with a student who has left, and what was missed, is history. */
export const isHistory = (form: AppointmentForm) => isMissed(form) || hasDeletedStudent(form)

export const lessonTypeOf = ({ lessonTypeId }: AppointmentForm) => LessonType.find(lessonTypeId)

/** Active instructors, of one student where there is one. The chosen one stays. */
export const activeTeachers = (chosenId: number | null, student: StudentEntity | null) =>
  TeacherEntity.query()
    .where('active', true)
    .where(({ id }) => !student || student.teachersIds.includes(id))
    .orWhere('id', chosenId)
    .get()

/** Instructors to choose from: those of the student once a driving lesson is stored. */
export const offeredTeachers = (form: AppointmentForm) =>
  activeTeachers(form.teacherId, form.type === 'PRACTICE' && !isNew(form) ? studentOf(form) : null)
