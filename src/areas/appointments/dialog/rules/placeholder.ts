import type { AppointmentForm } from '@/stores/appointments'
import { participantId } from '@/entities/AppointmentEntity'
import { LessonType } from '@/entities/LessonType'
import { TeacherEntity } from '@/entities/TeacherEntity'
import { useAuthStore } from '@/stores/auth'
import { hasNoPriceList, studentOf } from './appointment'
import { bookableGroups, firstBookable, lessonTypeOptions } from './lessonTypes'
import { only } from './practice'
import { requestableLicenses } from './student'
import type { TypeRules } from './types'

/** What a student can ask for is what the lesson can become. */
export function placeholderLessonTypeOptions(form: AppointmentForm) {
  const types = LessonType.query()
    .where('eventTypeId', 'PRACTICE')
    .where(({ group }) => bookableGroups.includes(group))
    .get()
  return lessonTypeOptions(types, form.licenseId, studentOf(form))
}

/** Whose students can be told of the placeholder: those who may ask for it. */
export const notificationLicenses = ({ allowedLicenses, teacherId }: AppointmentForm) =>
  allowedLicenses.length ? allowedLicenses : (TeacherEntity.find(teacherId)?.licensesIds ?? [])

/** The request that is picked can't be confirmed before the student has a price list. */
export const isStuck = (form: AppointmentForm) => form.isRequested && hasNoPriceList(studentOf(form))

/** Takes over what the picked student asked for. The kind of lesson is known of one who asks alone. */
function pick(form: AppointmentForm, studentId: number | null, askedTypeId: number | null = null) {
  const request = form.studentsIds.find((one) => participantId(one) === studentId)
  const { licenseId = null, meetingPlace = null } = typeof request === 'object' ? request : {}
  Object.assign(form, { placeholderRequestedStudent: studentId, licenseId, meetingPlace })
  form.primaryVehicleId = form.secondaryVehicleId = null
  const options = placeholderLessonTypeOptions(form)
  form.lessonTypeId = options.some(({ id }) => id === askedTypeId) ? askedTypeId : firstBookable(options)
}

/** Students see what they have asked for, or are about to. */
function startRequest(form: AppointmentForm, studentId: number) {
  if (form.isRequested) return pick(form, studentId, form.lessonTypeId)
  form.placeholderRequestedStudent = studentId
  form.licenseId ??= only(requestableLicenses(form))
  form.lessonTypeId ??= firstBookable(placeholderLessonTypeOptions(form))
}

export const placeholder: TypeRules = {
  start(form) {
    const { actsAsStudent, currentUser } = useAuthStore()
    if (actsAsStudent) return startRequest(form, currentUser!.id)
    if (!form.isRequested) return
    const single = only(form.studentsIds.map(participantId))
    pick(form, single ?? form.placeholderRequestedStudent, single && form.lessonTypeId)
  },
  follow(form, changed) {
    if (changed === 'teacherId')
      Object.assign(form, {
        studentsIds: [],
        allowedLicenses: [],
        notificationLicenses: [],
        licenseId: null,
      })
    if (changed === 'placeholderRequestedStudent') pick(form, form.placeholderRequestedStudent)
    if (changed === 'licenseId') form.lessonTypeId = firstBookable(placeholderLessonTypeOptions(form))
    if (!form.primaryVehicleId) form.secondaryVehicleId = null
  },
}
