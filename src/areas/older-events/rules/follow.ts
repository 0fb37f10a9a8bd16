/*
 * Keeps an event consistent while a dialog edits it, by changing the given object in place. The
 * start function settles the initial values, and follow expects the changed member to hold its new
 * value already. It first clears what no longer fits, then fills gaps with defaults, and works out
 * the end last, because that rests on the lessons.
 */
import { lessonsIn } from '@/areas/appointments/dialog/rules/duration'
import { pretestTitles } from '@/areas/appointments/dialog/rules/special'
import { TheoryTopic } from '@/entities/TheoryTopic'
import { minuteOf, timeText } from '@/helpers/wallClock'
import { useAuthStore } from '@/stores/auth'
import type { EventModel, EventRequest } from '../useOlderEventsStore'
import { canBeManual, eventDuration, isDrive, teacherOf } from './event'
import { lessonTypes, licenses } from './offers'

/** The slot becomes whole lessons of the instructor, two at least. What is stored was agreed. */
function planLessons(event: EventModel) {
  const lesson = teacherOf(event)?.lessonDuration
  if (event.id || !isDrive(event) || !lesson) return
  event.lessonDuration = lesson
  // Counts from the duration of the slot, which nothing here changes, so another instructor's
  // lesson length is applied to the original slot: 100 minutes at 45 give three lessons.
  event.lessonsAmount = lessonsIn(event.duration, lesson, 2)
}

/**
 * Without planned lessons, eventDuration reads the end itself, so 10:00 to 11:30 gives 90 minutes
 * and the end stays.
 */
const settleEnd = (event: EventModel) =>
  (event.endTime = timeText(minuteOf(event.startTime) + eventDuration(event)))

const only = <T>(list: readonly T[]) => (list.length === 1 ? list[0]! : null)

/** Fills in the first type of lesson, and the licence where there is only one. What was no lesson becomes a single one. */
function choose(event: EventModel) {
  if (isDrive(event)) event.lessonDuration ??= eventDuration(event)
  event.lessonTypeId ??= lessonTypes(event)[0]?.id ?? null
  event.licenseId ??= only(licenses(event))
}

/** Settles what a dialog begins with. */
export function start(event: EventModel) {
  const { actsAsStudent, currentUser } = useAuthStore()
  // Has to come first, since eventDuration may read the end below.
  event.endTime = timeText(minuteOf(event.startTime) + event.duration)
  if (!event.id) {
    if (actsAsStudent) event.type = 'PRACTICE'
    if (currentUser?.type === 'teacher') event.teacherId = currentUser.id
    planLessons(event)
    settleEnd(event)
  }
  const isOwn = ({ studentId }: EventRequest) => studentId === currentUser?.id
  // With several requests none is picked, and the licence of the event stays.
  event.subscriber = only(actsAsStudent ? event.requests.filter(isOwn) : event.requests)
  event.licenseId = event.subscriber?.licenseId ?? event.licenseId
  choose(event)
}

/** Brings along what depends on a member that the user has changed. */
export function follow(event: EventModel, changed: keyof EventModel) {
  const { type } = event
  // Cleared before choose runs, which fills only what is null.
  if (changed === 'type')
    Object.assign(event, { lessonTypeId: null, licenseId: null, studentsIds: [], primaryVehicleId: null })
  if (changed === 'type' || changed === 'teacherId') planLessons(event)
  if (type === 'PRACTICE' && (changed === 'teacherId' || changed === 'studentsIds')) event.licenseId = null
  if (changed === 'subscriber') event.licenseId = event.subscriber?.licenseId ?? null
  if (changed === 'licenseId') {
    event.copyForNrOfWeeks = null
    if (type === 'THEORY' || type === 'SIMULATOR') event.studentsIds = []
  }
  if (changed === 'lessonTypeId' && type === 'THEORY')
    Object.assign(event, {
      teacherId: null,
      theoryTopicId: null,
      licenseId: null,
      licensesIds: [],
      studentsIds: [],
    })
  // Copied, so that changes to the event's list leave the topic's own untouched.
  if (changed === 'theoryTopicId')
    event.licensesIds = [...(TheoryTopic.find(event.theoryTopicId)?.licensesIds ?? [])]
  if (changed === 'specialType')
    Object.assign(event, {
      teacherId: null,
      officeId: null,
      studentsIds: [],
      title: event.specialType === 'PRETEST' ? pretestTitles[0] : '',
      eventText: '',
      isWorkTime: false,
    })
  if (changed === 'allowedLicenses' && !event.allowedLicenses.length) event.notificationLicenses = []
  if (!event.primaryVehicleId) event.secondaryVehicleId = null
  // An emptied field stays empty.
  if (changed !== 'licenseId') choose(event)
  // Follows choose, as the licence and lesson type filled in there decide this.
  if (!canBeManual(event)) event.manualLesson = false
  settleEnd(event)
}
