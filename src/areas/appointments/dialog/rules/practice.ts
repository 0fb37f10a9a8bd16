import { takesPart } from '@/entities/AppointmentEntity'
import { License } from '@/entities/License'
import { StudentEntity } from '@/entities/StudentEntity'
import { TeacherEntity } from '@/entities/TeacherEntity'
import { VehicleEntity } from '@/entities/VehicleEntity'
import { useAuthStore } from '@/stores/auth'
import type { AppointmentForm } from '@/stores/appointments'
import { isNew, storedAppointment, studentOf } from './appointment'
import { bookableGroups, firstBookable, lessonTypeOptions, practiceLessonTypes } from './lessonTypes'
import { isLearning } from './participants'
import type { TypeRules } from './types'

/** The licences for which an instructor gives driving lessons, … */
export const taughtLicenses = (teacherId: number | null): number[] =>
  (TeacherEntity.find(teacherId)?.licensesIds ?? []).filter((id) => License.find(id)?.forPractice)

/** … and those of them that the student learns for. */
export function practiceLicenses(form: AppointmentForm): number[] {
  const { actsAsStudent, currentUser } = useAuthStore()
  // Students know their own before the list of students has come.
  const learned = (actsAsStudent ? currentUser : studentOf(form))?.licensesIds ?? []
  return taughtLicenses(form.teacherId).filter((id) => learned.includes(id))
}

/** The instructor's students: for a new lesson those who are learning now, for a stored one also who was booked. */
export function practiceStudents(form: AppointmentForm) {
  const ofTeacher = StudentEntity.query().where(({ teachersIds }) => teachersIds.includes(form.teacherId!))
  if (isNew(form)) ofTeacher.where(isLearning)
  else ofTeacher.orWhere(({ id }) => takesPart(id, form))
  return ofTeacher.get()
}

export function practiceLessonTypeOptions(form: AppointmentForm) {
  const isOffered = ({ group }: { group: string }) =>
    !(useAuthStore().actsAsStudent && isNew(form)) || bookableGroups.includes(group)
  return lessonTypeOptions(
    practiceLessonTypes().filter(isOffered),
    form.licenseId,
    studentOf(form),
    isNew(form) ? null : storedAppointment(form)?.lessonTypeId,
  )
}

/** Its lessons can be with manual transmission. */
export const isB197 = (licenseId: number | null) => License.find(licenseId)?.isB197 ?? false

/** A choice that leaves none is made for the user. */
export const only = ([first, ...others]: number[]) => (others.length ? null : (first ?? null))

const chooseLessonType = (form: AppointmentForm) =>
  (form.lessonTypeId = firstBookable(practiceLessonTypeOptions(form)))

export const practice: TypeRules = {
  start(form) {
    if (!isNew(form)) return
    form.licenseId ??= only(practiceLicenses(form))
    if (!form.lessonTypeId) chooseLessonType(form)
  },
  follow(form, changed) {
    const isStaff = !useAuthStore().actsAsStudent
    const clearVehicles = () => (form.primaryVehicleId = form.secondaryVehicleId = null)

    if (changed === 'teacherId' && isStaff && isNew(form)) form.studentsIds = []
    if (changed === 'teacherId' || changed === 'studentsIds') {
      // What a stored lesson was is what it was booked and paid as.
      const licenses = practiceLicenses(form)
      if (isNew(form) || !licenses.includes(form.licenseId!)) form.licenseId = only(licenses)
      if (isNew(form) || !form.licenseId) chooseLessonType(form)
      form.isManualLesson = false
      if (isStaff) clearVehicles()
    }
    if (changed === 'licenseId') {
      const vehicle = VehicleEntity.find(form.primaryVehicleId)
      if (isStaff && !vehicle?.licensesIds.includes(form.licenseId!)) clearVehicles()
      if (!isB197(form.licenseId)) form.isManualLesson = false
      chooseLessonType(form)
    }
    if (!form.primaryVehicleId) form.secondaryVehicleId = null
  },
}
