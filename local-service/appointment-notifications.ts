import { isStaff, type Request } from './answers'
import { endOf, idsOf, type Appointment } from './appointments'
import { german } from './dates'
import { textOf } from './locales'
import { notify } from './notifications'
import type { Account } from './people'

/** The instructor and the students of an appointment. */
export function peopleOf({ school }: Request, one: Appointment): Account[] {
  const ids = new Set(idsOf(one))
  return [
    ...school.teachers.filter(({ id }) => id === one.teacherId),
    ...school.students.filter(({ id }) => ids.has(id)),
  ]
}

/**
 * Notifies those whom an appointment concerns, but not who has caused it. The office wants to know what students do by
 * themselves. What has no text for a kind of user is none of their business.
 */
export function notifyAbout(
  request: Request,
  type: string,
  one: Appointment,
  people = peopleOf(request, one),
) {
  const { school, user } = request
  const ids = new Set(idsOf(one))
  const data = {
    id: one.id,
    type: one.type,
    studentName: school.students
      .filter(({ id }) => ids.has(id))
      .map(({ fullName }) => fullName)
      .join(', '),
    startDate: german(one.start),
    startTime: one.start.slice(11, 16),
    endTime: endOf(one).slice(11, 16),
  }
  const office = isStaff(request) ? [] : school.administrators
  for (const { userId, type: reader } of [...people, ...office])
    if (userId !== user.userId && textOf(`notifications.${reader}.${type}.title`))
      notify(request, userId, type, data)
}

const created = {
  OFFTIME: 'OfftimeCreatedNotification',
  PLACEHOLDER: 'PlaceholderByLicenseCreated',
  PRACTICE: 'AppointmentCreatedNotification',
  SIMULATOR: 'SimulatorSubscribedNotification',
  SPECIAL: 'SpecialCreatedNotification',
  THEORY: 'TheoryCreatedNotification',
}

/** Open slots are offered to the instructor's students of the chosen licences. */
const invited = ({ school }: Request, { teacherId, notificationLicenses }: Appointment) =>
  school.students.filter(
    ({ teachersIds, licensesIds }) =>
      teachersIds.includes(teacherId!) && licensesIds.some((id) => notificationLicenses.includes(id)),
  )

export function notifyOfNew(request: Request, one: Appointment, people?: Account[]) {
  const type = one.status === 'REQUESTED' ? 'PracticeRequestedNotification' : created[one.type]
  notifyAbout(request, type, one, one.type === 'PLACEHOLDER' ? invited(request, one) : people)
}

/** For who has been replaced the appointment is cancelled, for the replacement it is a new one. */
export function notifyOfChange(request: Request, before: Appointment, one: Appointment) {
  const [earlier, now] = [peopleOf(request, before), peopleOf(request, one)]
  const gone = earlier.filter((person) => !now.includes(person))
  const stayed = now.filter((person) => earlier.includes(person))
  const added = now.filter((person) => !earlier.includes(person))
  notifyAbout(request, 'AppointmentDeletedNotification', before, gone)
  notifyAbout(request, 'AppointmentUpdatedNotification', one, stayed)
  if (added.length) notifyOfNew(request, one, added)
}
