/*
 * Finds the happy hours that cover an event's start and works out its price from the price
 * category of its first student. Times are compared as text, so they need leading zeros, and the
 * end itself is already outside.
 */
import { HappyHour } from '@/entities/HappyHour'
import { ProductPriceEntity } from '@/entities/ProductPriceEntity'
import { StudentEntity } from '@/entities/StudentEntity'
import type { EventModel } from '../useOlderEventsStore'
import { weekDayOf } from './event'

/** The discounts that the event starts in. */
export const checkIfHappyHour = ({ date, startTime, licenseId, lessonTypeId }: EventModel) =>
  HappyHour.query()
    .where('licenseId', licenseId)
    .where('lessonTypeId', lessonTypeId)
    .where(
      ({ daysArr, timeFrom, timeTo }) =>
        daysArr.includes(weekDayOf(date)) && (timeFrom ?? '') <= startTime && startTime < (timeTo ?? ''),
    )
    .get()

/** Minutes that a price is for. */
const pricedDuration = 45

/** What the event costs its student, in euros, and what that leaves of the balance. */
export function eventPrice(event: EventModel) {
  const student = StudentEntity.find(event.studentsIds[0])
  const price =
    student &&
    ProductPriceEntity.query()
      .where('priceCategoryId', student.priceCategoryId)
      .where('licenseId', event.licenseId)
      .where('productId', event.lessonTypeId)
      .first()
  const studentBalance = student?.balance ?? 0
  // Without a licence, a lesson type or a matching price row the event costs 0.
  const productPrice = (event.licenseId && event.lessonTypeId && price?.price) || 0
  // Two lessons of 45 minutes at 40 come to 45 * 2 * 40 / 45 = 80; lessons of 60 minutes cost a
  // third more.
  const totalPrice = ((event.lessonDuration ?? 0) * event.lessonsAmount * productPrice) / pricedDuration
  return {
    studentBalance,
    productPrice,
    totalPrice,
    remainedBalance: studentBalance - totalPrice,
    returnedBalance: studentBalance + totalPrice,
  }
}
