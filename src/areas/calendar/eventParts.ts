import { h, type FunctionalComponent } from 'vue'
import type { AppointmentEntity } from '@/entities/AppointmentEntity'
import { invertColor } from '@/helpers/colors'
import { linesOf, type EventCard, type Sign } from './eventCard'
import EventSubscribedStudents from './EventSubscribedStudents.vue'

// What boxes and cards have in common. A full week has more than a thousand boxes, so there are no components of their own
// behind these, and no elements that only hold a line.

const iconOf = ({ icon, label }: Sign) =>
  h('i', { key: icon, class: ['mdi', icon], role: 'img', 'aria-label': label })

/** When, who, what and where, as one text with line breaks. */
export const EventLines: FunctionalComponent<{ card: EventCard; corner?: readonly Sign[] }> = ({
  card,
  corner = [],
}) => {
  const { time, teacherFullName, student, before, icon, after, small } = card
  const isDeleted = student?.isDeleted
  const heading = linesOf(time, teacherFullName)
  return h('div', { class: 'event-lines' }, [
    corner.length > 0 && h('span', { class: 'corner' }, corner.map(iconOf)),
    heading && h('b', `${heading}\n`),
    isDeleted && h('em', `${student.fullName}\n`),
    linesOf(!isDeleted && student?.fullName, before, !icon && after),
    icon && [before && '\n', h('i', { class: ['mdi', icon] }), after],
    small && h('small', `\n${small}`),
  ])
}
EventLines.props = ['card', 'corner']

interface FootProps {
  event: AppointmentEntity
  card: EventCard
  signs: readonly Sign[]
}

/** How it stands with the appointment, and the vehicles that it takes. */
export const EventFoot: FunctionalComponent<FootProps> = ({ event, card, signs }) =>
  h('div', { class: 'event-foot' }, [
    (signs.length > 0 || card.hasParticipants) &&
      h('div', { class: 'signs' }, [
        card.hasParticipants && h(EventSubscribedStudents, { event }),
        signs.map(iconOf),
      ]),
    card.vehicles.map(({ id, color, label }) =>
      h(
        'div',
        { key: id!, class: 'vehicle', style: { background: color, color: invertColor(color) } },
        label,
      ),
    ),
  ])
EventFoot.props = ['event', 'card', 'signs']
