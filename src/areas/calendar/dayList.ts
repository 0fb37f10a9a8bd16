import { takesPart, type AppointmentEntity } from '@/entities/AppointmentEntity'

interface EventsGroup {
  /** Its heading is the text `label.<name>`. */
  name: 'requested_appointments' | 'my_appointments' | 'other_appointments'
  events: AppointmentEntity[]
}

const filled = (groups: EventsGroup[]) => groups.filter(({ events }) => events.length)

const isAsked = ({ isRequested, status }: AppointmentEntity) => isRequested || status === 'REQUESTED'

export const groupsForStaff = (events: readonly AppointmentEntity[]): EventsGroup[] =>
  filled([
    { name: 'requested_appointments', events: events.filter(isAsked) },
    { name: 'other_appointments', events: events.filter((event) => !isAsked(event)) },
  ])

/** Placeholders, theory lessons and simulators that can still be joined. */
function isOffered({ type, isRequested, isSubscribed }: AppointmentEntity) {
  return type === 'PLACEHOLDER' ? !isRequested : ['THEORY', 'SIMULATOR'].includes(type) && !isSubscribed
}

/** What concerns a student. An appointment stands wherever it belongs, so it can stand twice. */
export function groupsForStudent(events: readonly AppointmentEntity[], studentId: number): EventsGroup[] {
  const isOwn = (event: AppointmentEntity) => takesPart(studentId, event)
  const listed = events.filter(
    (event) =>
      ['PLACEHOLDER', 'THEORY', 'SIMULATOR'].includes(event.type) ||
      (isOwn(event) && event.group !== 'planned_exam'),
  )
  return filled([
    { name: 'requested_appointments', events: listed.filter(isAsked) },
    {
      name: 'my_appointments',
      events: listed.filter((event) => (isOwn(event) || event.isSubscribed) && event.status !== 'REQUESTED'),
    },
    { name: 'other_appointments', events: listed.filter(isOffered) },
  ])
}
