import { takesPart, type AppointmentEntity, type AppointmentType } from '@/entities/AppointmentEntity'
import { TeacherEntity } from '@/entities/TeacherEntity'
import type { AppointmentForm } from '@/stores/appointments'
import { useAuthStore } from '@/stores/auth'
import { lessonTypeOf, storedAppointment } from './appointment'
import { minutesUntilMidnight, plannedDuration } from './duration'
import { placeholder } from './placeholder'
import { practice } from './practice'
import { simulator } from './simulator'
import { special } from './special'
import { theory } from './theory'
import type { TypeRules } from './types'

const rules: Partial<Record<AppointmentType, TypeRules>> = {
  PLACEHOLDER: placeholder,
  PRACTICE: practice,
  THEORY: theory,
  SPECIAL: special,
  SIMULATOR: simulator,
}

/** The appointment as it was when the dialog opened. */
type Opened = Pick<AppointmentForm, 'duration' | 'teacherId'>

const ownTeacherId = () => {
  const { currentUser } = useAuthStore()
  return currentUser?.type === 'teacher' ? currentUser.id : null
}

function planDuration(form: AppointmentForm, opened: Opened) {
  // Stored lessons, and slots that a student picked with the instructor, may be a single lesson.
  const isSettled = form.id || (useAuthStore().actsAsStudent && form.teacherId === opened.teacherId)
  form.duration = plannedDuration({
    opened: opened.duration ?? 0,
    start: form.start,
    teacher: TeacherEntity.find(form.teacherId),
    fewestLessons: isSettled ? 1 : 2,
    lessonType: form.id ? null : lessonTypeOf(form),
    licenseId: form.licenseId,
  })
}

const isDrive = ({ type }: AppointmentForm) => type === 'PRACTICE' || type === 'PLACEHOLDER'

/** The form as the dialog shows it first. */
export function started(form: AppointmentForm, opened: Opened): AppointmentForm {
  const next = { ...form }
  if (!form.id) next.teacherId = ownTeacherId() ?? form.teacherId
  rules[next.type]?.start?.(next)
  if (!form.id && isDrive(next) && !useAuthStore().actsAsStudent) planDuration(next, opened)
  return next
}

/** The form after its user has changed one field, with all that follows from it. */
export function changed<Name extends keyof AppointmentForm>(
  form: AppointmentForm,
  name: Name,
  value: AppointmentForm[Name],
  opened: Opened,
): AppointmentForm {
  const next = { ...form, [name]: value }
  rules[next.type]?.follow?.(next, name)
  const differs = (...names: (keyof AppointmentForm)[]) => names.some((one) => next[one] !== form[one])
  if (isDrive(next) && (differs('teacherId') || (!next.id && differs('licenseId', 'lessonTypeId'))))
    planDuration(next, opened)
  else if (differs('duration')) next.duration = Math.min(next.duration ?? 0, minutesUntilMidnight(next.start))
  return next
}

/** What comes with the choice of one who asks for a placeholder. */
const ofPick = [
  ...['placeholderRequestedStudent', 'licenseId', 'lessonTypeId', 'meetingPlace'],
  ...['primaryVehicleId', 'secondaryVehicleId'],
]

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/**
 * The form after its appointment has changed where it is stored, and what it would be without its user: `untouched` is that
 * of before. What the user has written stays, and nothing else, for saving sends all of the form.
 */
export function followed(form: AppointmentForm, untouched: AppointmentForm, stored: AppointmentEntity) {
  const fresh = started({ ...untouched, placeholderRequestedStudent: null, ...stored }, stored)
  const isBecomingAnother = form.type !== untouched.type
  if (isBecomingAnother) return { form, untouched: fresh }
  // Others have made something else of it.
  if (fresh.type !== untouched.type) return { form: fresh, untouched: fresh }
  const picked = form.placeholderRequestedStudent
  const isPickGone = picked !== untouched.placeholderRequestedStudent && !takesPart(picked, fresh)
  const written = Object.entries(form).filter(
    ([name, value]) =>
      !isSame(value, untouched[name as keyof AppointmentForm]) && !(isPickGone && ofPick.includes(name)),
  )
  return { form: { ...fresh, ...Object.fromEntries(written) } as AppointmentForm, untouched: fresh }
}

/** The form under another type. Back at the type that is stored, it is as stored. */
export function withType(form: AppointmentForm, type: AppointmentType, opened: Opened): AppointmentForm {
  const stored = storedAppointment(form)
  const ofType = {
    lessonTypeId: null,
    teacherId: ownTeacherId() ?? stored?.teacherId ?? null,
    studentsIds: [],
    licenseId: null,
    copyForNrOfWeeks: null,
    primaryVehicleId: null,
    secondaryVehicleId: null,
    specialName: null,
    officeId: null,
    theoryTopicId: null,
    roomSize: null,
    simulatorName: null,
    notificationLicenses: [],
    allowedLicenses: [],
    hasMultipleRequestsAllowed: false,
    isWorkTime: false,
    notes: stored?.notes ?? '',
    meetingPlace: stored?.meetingPlace ?? '',
  }
  const next = { ...form, type, ...ofType }
  if (stored?.type !== type) return started(next, opened)
  const names = ['duration', ...Object.keys(ofType)].filter((name) => name in stored)
  return Object.assign(next, Object.fromEntries(names.map((name) => [name, Reflect.get(stored, name)])))
}
