import { h, type VNode } from 'vue'
import { VProgressLinear } from 'vuetify/components'
import type { AppointmentEntity } from '@/entities/AppointmentEntity'
import { t } from '@/locales/I18n'
import { useSchoolStore } from '@/stores/school'
import { eventColor } from '@/entities/eventColors'
import { dayLength, spanOf } from '@/helpers/wallClock'
import { eventCard, type Sign } from './eventCard'
import { EventFoot, EventLines } from './eventParts'
import './Appointment.css'
import { previewId } from '../useGridStore'

interface Props {
  event: AppointmentEntity
  /** Pixels of a minute. */
  scale: number
  /** Percent of the day column. */
  width: number
  left?: number
  isPast?: boolean
  isSaving?: boolean
  /** In the mode in which several are deleted at once. */
  mark?: 'marked' | 'unmarked' | 'undeletable'
}

/** Below this height nobody could read or hit a box. */
const shortest = 15
/** Pixels of the teacher's line with the gap below it, of a line of text, and of the row of signs. */
const [head, line, signsRow] = [7, 15, 18]
/** Where text stands on its side, a start and a name take so many pixels. */
const startWithName = 110

const selector = (icon: string): Sign => ({ icon, label: t('btn.delete') })

/**
 * An appointment at its time on the grid. A full week has more than a thousand of them, so this is a function without state,
 * which a column calls for each: its place comes as plain pixels, and it listens to nothing, for the grid finds it by its id.
 */
export function Appointment({ event, scale, width, left = 0, isPast, isSaving, mark }: Props): VNode {
  const card = eventCard(event)
  const { isBlocked, achievements, states, vehicles, hasParticipants, teacher, teacherFullName } = card

  const { from, to } = spanOf(event)
  const height = Math.min(Math.max(to - from, shortest), dayLength - from) * scale - 1
  const foot = line * vehicles.length + (states.length || hasParticipants ? signsRow : 0)
  const room = Math.max(height - head - foot, 0)

  // More than ten side by side overlap evenly, as cards in a hand.
  const share = Math.max(width, 10)
  const start = (left * (100 - share)) / (100 - width)

  const { bodyColor, fontColor } = eventColor(event)
  const teacherColor = useSchoolStore().showEventTeacherLine && teacher?.color
  const style = [
    `top: ${from * scale}px; min-height: ${height}px; width: calc(${share}% - 1px)`,
    // A box in the right half grows to the left when it unfolds.
    start < 50 ? `left: ${start}%` : `right: ${100 - start - share}%`,
    // Of those in a hand the next covers the end, also where it starts earlier.
    width < 10 && `z-index: ${Math.round((left - 100) / width)}`,
    bodyColor && !isBlocked && `background-color: ${bodyColor}; color: ${fontColor}`,
    teacherColor && `border-top-color: ${teacherColor}`,
  ]
  // In a narrow box the end makes room, and the instructor whom the line names.
  const instructor = teacherFullName ? `\n${teacherFullName}` : ''
  const end = ` - ${card.end}${teacherColor ? instructor : ''}`
  const heading = [card.start, h('span', { class: 'more' }, end), ...(teacherColor ? [] : [instructor])]
  const isOpen = !isBlocked && String(event.id) !== previewId
  return h(
    'div',
    {
      key: event.id,
      class: [
        'appointment',
        mark,
        {
          short: (event.duration ?? 0) <= 40,
          low: room < startWithName,
          tenth: width <= 10,
          'past-event': isPast,
          'blocked-time-event': isBlocked,
        },
      ],
      style: style.filter(Boolean).join('; '),
      'data-appointment': event.id,
      role: isOpen ? 'button' : undefined,
      tabindex: isOpen ? 0 : undefined,
      'aria-pressed': mark && mark === 'marked',
    },
    [
      EventLines({
        card,
        heading,
        corner: [
          ...achievements,
          ...(mark === 'marked' ? [selector('mdi-radiobox-marked')] : []),
          ...(mark === 'unmarked' ? [selector('mdi-radiobox-blank')] : []),
        ],
        // Of a line that has no full room nothing shows.
        style: `min-height: ${room}px; border-bottom-width: ${room % line}px`,
      }),
      ...EventFoot({ event, card, signs: states }),
      ...(isSaving
        ? [h(VProgressLinear, { class: 'saving', indeterminate: true, height: 8, color: 'secondary' })]
        : []),
    ],
  )
}
Appointment.props = ['event', 'scale', 'width', 'left', 'isPast', 'isSaving', 'mark']
