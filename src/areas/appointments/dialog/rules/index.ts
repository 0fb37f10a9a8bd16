import { takesPart, type AppointmentType } from '@/entities/AppointmentEntity'
import { TeacherEntity } from '@/entities/TeacherEntity'
import { withChanges } from '@/helpers/copy'
import type { AppointmentForm } from '@/stores/appointments'
import { useAuthStore } from '@/stores/auth'
import { isLengthTyped, lessonTypeOf } from './appointment'
import { minutesUntilMidnight, plannedDuration } from './duration'
import { placeholder } from './placeholder'
import { only, practice } from './practice'
import { simulator } from './simulator'
import { special } from './special'
import { ownTeachers } from './student'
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

/** The instructor of a new appointment, where the user has no choice. */
function givenTeacherId(form: AppointmentForm) {
  const { currentUser, actsAsStudent } = useAuthStore()
  if (actsAsStudent && form.type === 'PRACTICE') return only(ownTeachers(form).map(({ id }) => id))
  return currentUser?.type === 'teacher' ? currentUser.id : null
}

/** The slot that a student picked with the instructor may be a single lesson. */
const isSettled = (form: AppointmentForm, opened: Opened) =>
  useAuthStore().actsAsStudent && form.teacherId === opened.teacherId

function planDuration(form: AppointmentForm, opened: Opened) {
  // What was agreed or typed stays.
  if (form.id || isLengthTyped(form)) return
  form.duration = plannedDuration({
    opened: opened.duration ?? 0,
    start: form.start,
    teacher: TeacherEntity.find(form.teacherId),
    fewestLessons: isSettled(form, opened) ? 1 : 2,
    lessonType: lessonTypeOf(form),
    licenseId: form.licenseId,
  })
}

const isDrive = ({ type }: AppointmentForm) => type === 'PRACTICE' || type === 'PLACEHOLDER'

/** The form as the dialog shows it first. */
export function started(form: AppointmentForm, opened: Opened): AppointmentForm {
  const next = { ...form }
  if (!form.id) next.teacherId = givenTeacherId(form) ?? form.teacherId
  rules[next.type]?.start?.(next)
  if (isDrive(next) && !isSettled(next, opened)) planDuration(next, opened)
  return next
}

/** Another type begins with what the dialog was opened with: the time and instructor, and of a slot its place and notes. */
function withType(form: AppointmentForm, type: AppointmentType, opened: AppointmentForm): AppointmentForm {
  const ofSlot = {
    licenseId: null,
    lessonTypeId: null,
    allowedLicenses: [],
    notificationLicenses: [],
    hasMultipleRequestsAllowed: false,
  }
  const { start, duration, edits } = form
  const next = { ...opened, ...(type !== opened.type && ofSlot), type, start, edits }
  return started(isLengthTyped(form) ? { ...next, duration } : next, opened)
}

/** The form after its user has changed one field, with all that follows from it. */
export function changed<Name extends keyof AppointmentForm>(
  form: AppointmentForm,
  name: Name,
  value: AppointmentForm[Name],
  opened: AppointmentForm,
): AppointmentForm {
  const last = form.edits.at(-1)
  const again = last?.name === name ? last : undefined
  const edit = { name, value, before: again ? again.before : form[name] }
  const edited = { ...form, edits: [...form.edits.filter((one) => one !== again), edit] }
  if (name === 'type') return withType(edited, value as AppointmentType, opened)

  const next = { ...edited, [name]: value }
  rules[next.type]?.follow?.(next, name)
  const differs = (...names: (keyof AppointmentForm)[]) => names.some((one) => next[one] !== form[one])
  if (isDrive(next) && differs('teacherId', 'licenseId', 'lessonTypeId')) planDuration(next, opened)
  if (differs('duration')) next.duration = Math.min(next.duration ?? 0, minutesUntilMidnight(next.start))
  return next
}

/** What belongs to the one whose request for a slot is picked. */
const ofPick = [
  'placeholderRequestedStudent',
  'licenseId',
  'lessonTypeId',
  'meetingPlace',
  'primaryVehicleId',
  'secondaryVehicleId',
]

/**
 * The form after its appointment has changed where it is stored: what its user has done is done again on what it is now, so
 * that all in it fits together, for saving sends all of it.
 */
export function followed(form: AppointmentForm, opened: AppointmentForm): AppointmentForm {
  const picked = form.placeholderRequestedStudent
  const stillPicked = takesPart(picked, opened) ? picked : null
  const fresh = started({ ...opened, placeholderRequestedStudent: stillPicked }, opened)
  // The user was changing its type: that is void when a colleague has changed it, too, or a student has asked for the slot.
  if (form.type !== opened.type && (opened.type !== 'PLACEHOLDER' || opened.isRequested)) return fresh
  const isOtherPick = fresh.placeholderRequestedStudent !== picked
  return form.edits
    .filter(({ name }) => !(isOtherPick && ofPick.includes(name)))
    .reduce((next, { name, value, before }) => {
      const field = name as 'notes'
      return changed(next, field, withChanges(before, value, next[field]) as string, opened)
    }, fresh)
}
