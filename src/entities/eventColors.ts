import { AppointmentEntity } from '@/entities/AppointmentEntity'
import { EventType } from '@/entities/EventType'
import { LessonType } from '@/entities/LessonType'
import { lighten } from '@/helpers/colors'

export interface EventColors {
  readonly bodyColor: string
  readonly fontColor: string
}

const none: EventColors = { bodyColor: '', fontColor: '' }

/** These have the colours of their lesson type. */
const lessons = ['PRACTICE', 'THEORY', 'SIMULATOR']

/** The colours in which the calendar draws an appointment. */
export function eventColor(event: AppointmentEntity): EventColors {
  if (lessons.includes(event.type)) {
    const isOpen = ['REQUESTED', 'DECLINED'].includes(event.status ?? '')
    const normal = () => LessonType.query().where('name', 'lesson_type.normal').first()
    return (isOpen ? normal() : event.lessonType) ?? none
  }
  const colors = EventType.find(event.type) ?? none
  if (event.type !== 'PLACEHOLDER' || !event.isRequested) return colors
  return { bodyColor: lighten(colors.bodyColor, 1.5), fontColor: colors.fontColor }
}

/** The colours of the dialog. They show what the appointment is to be, whatever its state. */
export function appointmentColor(appointment: Pick<AppointmentEntity, 'type' | 'lessonTypeId'>): EventColors {
  const { type, lessonType } = new AppointmentEntity({
    type: appointment.type,
    lessonTypeId: appointment.lessonTypeId,
  })
  return (lessons.includes(type) && lessonType) || EventType.find(type) || none
}
