import { AppointmentEntity } from './AppointmentEntity'
import { EventType } from './EventType'
import { LessonType } from './LessonType'
import { lighten } from '@/helpers/colors'
import { viewer } from './viewer'

export interface EventColors {
  readonly bodyColor: string
  readonly fontColor: string
}

const none: EventColors = { bodyColor: '', fontColor: '' }

/** These have the colours of their lesson type. */
const lessons = ['PRACTICE', 'THEORY', 'SIMULATOR']

const named = (name: string) => LessonType.query().where('name', name).first()

/** Parents see the free exam of their child in the colours of the paid one, as the child does. */
function shownType({ lessonType }: AppointmentEntity) {
  const isHidden = viewer.actsAsStudent && lessonType?.name === 'lesson_type.gratis_exam'
  return isHidden ? named('lesson_type.exam') : lessonType
}

/** The colours in which the calendar draws an appointment. */
export function eventColor(event: AppointmentEntity): EventColors {
  if (lessons.includes(event.type)) {
    const isOpen = ['REQUESTED', 'DECLINED'].includes(event.status ?? '')
    return (isOpen ? named('lesson_type.normal') : shownType(event)) ?? none
  }
  const colors = EventType.find(event.type) ?? none
  if (event.type !== 'PLACEHOLDER' || !event.isRequested) return colors
  return { bodyColor: lighten(colors.bodyColor, 1.5), fontColor: colors.fontColor }
}

/** The colours of the dialog. They show what the appointment is to be, whatever its state. */
export function appointmentColor(appointment: Pick<AppointmentEntity, 'type' | 'lessonTypeId'>): EventColors {
  const { type, lessonTypeId } = appointment
  const lessonType = lessons.includes(type) && shownType(new AppointmentEntity({ type, lessonTypeId }))
  return lessonType || EventType.find(type) || none
}
