import type { EventType, LessonType } from '@/entities'

export type Colors = { fontColor: string; bodyColor: string }

/** The lesson types of an appointment type that have a card: those of one name share it, and the first stands for them. */
export const cardsOf = (lessonTypes: readonly LessonType[], eventTypeId: string | null) =>
  lessonTypes
    .filter(({ name }, index) => lessonTypes.findIndex((one) => one.name === name) === index)
    .filter((lessonType) => lessonType.eventTypeId === eventTypeId)

const colorsOf = <Id>(id: Id, { fontColor, bodyColor }: Colors) => ({ id, fontColor, bodyColor })

/** All colours, as they are sent. Appointment types that have lesson types look like the first of them. */
export const eventStyles = (eventTypes: readonly EventType[], lessonTypes: readonly LessonType[]) => ({
  eventTypes: eventTypes.map((type) => colorsOf(type.id, cardsOf(lessonTypes, type.id)[0] ?? type)),
  lessonTypes: lessonTypes.map((type) => colorsOf(type.id, type)),
})
