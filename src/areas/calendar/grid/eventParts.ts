import { h, type VNode, type VNodeArrayChildren } from 'vue'
import type { AppointmentEntity } from '@/entities/AppointmentEntity'
import { invertColor } from '@/helpers/colors'
import { linesOf, type EventCard, type Sign } from './eventCard'
import EventSubscribedStudents from './EventSubscribedStudents.vue'

// What boxes and cards have in common. A full week has more than a thousand boxes, so they call these as functions, and no
// element only holds a line.

const iconOf = ({ icon, label }: Sign) =>
  h('i', { key: icon, class: ['mdi', icon], role: 'img', 'aria-label': label })

interface LinesProps {
  card: EventCard
  /** When it is, and who teaches. */
  heading: string | VNodeArrayChildren
  corner?: readonly Sign[]
  style?: string
}

/** What is to be read of an appointment: each fact has a line. */
export function EventLines({ card, heading, corner = [], style }: LinesProps): VNode {
  const { student, isStudentDeleted, before, icon, after, small } = card
  const text = linesOf(!isStudentDeleted && student, before, !icon && after)
  const parts = [
    corner.length > 0 && h('span', { class: 'corner' }, corner.map(iconOf)),
    heading && h('b', heading),
    student && isStudentDeleted && h('em', `${student}\n`),
    text,
    icon && before && '\n',
    icon && h('i', { class: ['mdi', icon] }),
    icon && after && ` ${after}`,
    small && h('small', `\n${small}`),
  ]
  return h('div', { class: 'event-lines', style }, parts.filter(Boolean))
}

interface FootProps {
  event: AppointmentEntity
  card: EventCard
  signs: readonly Sign[]
}

/** How it stands with the appointment, and the vehicles that it takes. */
export function EventFoot({ event, card, signs }: FootProps): VNode[] {
  const { vehicles, hasParticipants } = card
  const parts = vehicles.map(({ id, color, label }) =>
    h(
      'div',
      { key: id, class: 'vehicle', style: `background-color: ${color}; color: ${invertColor(color)}` },
      label,
    ),
  )
  if (!signs.length && !hasParticipants) return parts
  const count = hasParticipants ? [h(EventSubscribedStudents, { event })] : []
  return [h('div', { class: 'signs' }, [...count, ...signs.map(iconOf)]), ...parts]
}
