import { activeTeachers, hasNoPriceList } from '@/areas/appointments/dialog/rules/appointment'
import {
  bookableGroups,
  lessonTypeOptions,
  type LessonTypeOption,
} from '@/areas/appointments/dialog/rules/lessonTypes'
import { ownTeachers } from '@/areas/appointments/dialog/rules/student'
import { offeredTypes } from '@/composables/offeredTypes'
import { LessonType } from '@/entities/LessonType'
import { License } from '@/entities/License'
import { PriceCategoryLessonTypeStatus } from '@/entities/PriceCategoryLessonTypeStatus'
import { ProductPriceEntity } from '@/entities/ProductPriceEntity'
import { StudentEntity } from '@/entities/StudentEntity'
import { TheoryTopic } from '@/entities/TheoryTopic'
import { VehicleEntity } from '@/entities/VehicleEntity'
import { useAuthStore } from '@/stores/auth'
import type { EventModel } from '../useOlderEventsStore'
import { groupOf, hasBegun, storedEvent, studentOf, teacherOf } from './event'

/** What the fields have to choose from. What is chosen already stays on offer, so that it keeps its name. */

/** An off-time, and a placeholder that nobody asks for, can still become something else. */
export function typeOptions(event: EventModel) {
  const possible = offeredTypes(event.date)
  const isOpen =
    event.eventType === 'OFFTIME' || (event.eventType === 'PLACEHOLDER' && !event.requests.length)
  const isSettled = event.id !== null && (!isOpen || hasBegun(event))
  return offeredTypes().map((type) => ({
    id: type.id,
    disabled: isSettled || !possible.includes(type),
  }))
}

/** The own ones of a student; for staff all active ones, of a stored driving lesson those of its student. */
export function teachers(event: EventModel) {
  if (useAuthStore().actsAsStudent) return ownTeachers(event)
  return activeTeachers(event.teacherId, event.eventType === 'PRACTICE' ? studentOf(event) : null)
}

/** The licences of one student or exam. Driving lessons are for those that the instructor teaches and the student learns. */
export function licenses(event: EventModel): number[] {
  const { actsAsStudent } = useAuthStore()
  const { type, allowedLicenses } = event
  const learned = studentOf(event)?.licensesIds ?? []
  if (type === 'SIMULATOR' || (type === 'THEORY' && groupOf(event) !== 'lesson'))
    return actsAsStudent ? learned : License.all().map(({ id }) => id)
  if (type !== 'PRACTICE' && type !== 'PLACEHOLDER') return []
  if (actsAsStudent && type === 'PLACEHOLDER' && allowedLicenses.length)
    return learned.filter((id) => allowedLicenses.includes(id))
  return (teacherOf(event)?.licensesIds ?? []).filter((id) => learned.includes(id))
}

/** A placeholder becomes a driving lesson. Once it has begun, an exam stays one and nothing else becomes one. */
export function lessonTypes(event: EventModel): LessonTypeOption[] {
  const { actsAsStudent, currentUser } = useAuthStore()
  const isAskedFor = event.type === 'PLACEHOLDER' && (actsAsStudent || event.requests.length > 0)
  const types = LessonType.query()
    .where('eventTypeId', isAskedFor ? 'PRACTICE' : event.type)
    .where(({ group }) => !actsAsStudent || event.id !== null || bookableGroups.includes(group))
    .get()
  const isTeachersTheory = currentUser?.type === 'teacher' && event.type === 'THEORY'
  const stored = storedEvent(event)
  const isSettled = stored !== null && hasBegun(event)
  return lessonTypeOptions(isTeachersTheory ? types.slice(0, 1) : types, null, null).map((option) => ({
    ...option,
    disabled:
      isSettled && option.id !== stored.lessonTypeId && (option.group === 'exam' || stored.group === 'exam'),
  }))
}

/** So many more can come to a theory lesson; to one without a size, nobody. */
const freeSeats = ({ roomSize, studentsIds }: EventModel) => (roomSize ?? 0) - studentsIds.length

/** Who can be chosen. Theory has its participants in a list of their own. */
export function students(event: EventModel): StudentEntity[] {
  const { type, licenseId, licensesIds, studentsIds, teacherId, specialType } = event
  const isTheory = type === 'THEORY'
  const isLesson = isTheory && groupOf(event) === 'lesson'
  if (isTheory && (!event.lessonTypeId || (isLesson && freeSeats(event) <= 0))) return []

  function isFitting(student: StudentEntity) {
    const isLearning = (ids: (number | null)[]) => ids.some((id) => student.licensesIds.includes(id!))
    if (isLesson) return TheoryTopic.find(event.theoryTopicId)?.type !== 'special' || isLearning(licensesIds)
    if (isTheory) {
      const examined = [licenseId, ...licensesIds]
      return isLearning(examined) && !examined.some((id) => student.licensesIdsWithTheoryExam.includes(id!))
    }
    if (type === 'SIMULATOR') return isLearning([licenseId])
    return (type === 'SPECIAL' && specialType === 'PRETEST') || student.teachersIds.includes(teacherId!)
  }

  return StudentEntity.all().filter((student) =>
    studentsIds.includes(student.id) ? !isTheory : !student.isDeleted && isFitting(student),
  )
}

/** Those of them who can't pay for an exam, or have no price for a simulator. */
export function barred(event: EventModel, offered: readonly StudentEntity[]): number[] {
  const { type, licenseId, licensesIds, lessonTypeId } = event
  const isPayable = LessonType.find(lessonTypeId)?.isPayable
  const isExam = groupOf(event) === 'exam'
  const priced = PriceCategoryLessonTypeStatus.query()
    .where('licenseId', licenseId)
    .where('lessonTypeId', lessonTypeId)
    .get()
    .map(({ priceCategoryId }) => priceCategoryId)
  const prices = ProductPriceEntity.query()
    .where('productId', lessonTypeId)
    .get()
    .filter((price) => [licenseId, ...licensesIds].includes(price.licenseId))

  function isBarred(student: StudentEntity) {
    const { priceCategoryId, balance } = student
    if (type === 'SIMULATOR')
      return hasNoPriceList(student) || (priceCategoryId && isPayable && !priced.includes(priceCategoryId))
    const price = prices.find((one) => one.priceCategoryId === priceCategoryId)?.price ?? 0
    return isExam && (balance ?? 0) < price
  }

  return offered.filter(isBarred).map(({ id }) => id)
}

/** What the lesson is driven with, and what may drive along. */
export const vehicles = ({ teacherId, licenseId, primaryVehicleId, secondaryVehicleId }: EventModel) => ({
  primary: VehicleEntity.all().filter(
    ({ id, isDeleted, teachersIds, licensesIds }) =>
      id === primaryVehicleId ||
      (!isDeleted && teachersIds.includes(teacherId!) && licensesIds.includes(licenseId!)),
  ),
  secondary: VehicleEntity.all().filter(
    ({ id, isDeleted }) => id === secondaryVehicleId || (!isDeleted && id !== primaryVehicleId),
  ),
})
