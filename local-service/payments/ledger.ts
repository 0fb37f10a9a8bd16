/*
 * Changes student balances and tells those concerned. `book` rounds the new balance, reckons the
 * available part, records the movement and only then sends broadcasts and the owner's
 * notification, so that messages carry the new figures. `updateHold` covers the case where only
 * the available part moves.
 */
import { amountText } from '../../src/helpers/money'
import { add } from '../answers'
import { now } from '../dates'
import { textOf } from '../locales'
import { notify } from '../notifications'
import type { Account, Student } from '../people'
import type { School } from '../school'
import { broadcast } from '../websocket'
import { cents, holdBack } from './holds'
import { movements, type Movement } from './movements'

/** Whoever caused it; the payment provider has no account. */
export interface Cause {
  school: School
  user?: Account
}

function tellBalance({ school }: Cause, student: Student, event = 'StudentBalanceUpdated') {
  const { id: studentId, balance, availableBalance, userId } = student
  const change = { studentId, balance, availableBalance }
  broadcast({ school }, `school-channel.${school.record.id}`, event, change)
  broadcast({ school }, `user.${userId}`, event, change)
}

/** After a request was made or has ended. */
export function updateHold(cause: Cause, student: Student) {
  // Read first, because `holdBack` overwrites the value on the student. If it comes out the same,
  // nothing is sent.
  const before = student.availableBalance
  holdBack(cause.school, [student])
  if (student.availableBalance !== before) tellBalance(cause, student, 'StudentAvailableBalanceUpdated')
}

/** Lessons and services are not told as money: they have no text for it. */
function notifyOwner({ school, user }: Cause, { userId }: Student, { action, moneyAmount }: Movement) {
  // Owners get no notification of what they did themselves. Without a user, as for a provider's
  // payment, the owner is told.
  if (user?.userId !== userId && textOf(`notifications.student.StudentBalanceUpdated.${action}.title`))
    notify({ school }, userId, 'StudentBalanceUpdated', {
      key: action,
      moneyAmount: amountText(Math.abs(moneyAmount)),
    })
}

type Booking = Pick<Movement, 'action' | 'moneyAmount'> & Partial<Movement>

/** The one way in which a balance changes. */
export function book(cause: Cause, student: Student, booking: Booking): Movement {
  const { school, user } = cause
  // The amount is signed, and nothing stops the balance from falling below zero: 20 with -45.50
  // gives -25.50.
  student.balance = cents(student.balance + booking.moneyAmount)
  holdBack(school, [student])
  // The booking is spread last, so its event, licence or note replaces the nulls above it.
  const movement = add(movements(school), {
    studentId: student.id,
    createdAt: now(),
    balanceAfter: student.balance,
    note: null,
    eventId: null,
    licenseId: null,
    productId: null,
    author: user ? { name: user.fullName, avatar: user.avatar } : null,
    ...booking,
  })
  tellBalance(cause, student)
  broadcast({ school }, `student.${student.id}`, 'StudentHistoryEntryCreated', movement)
  notifyOwner(cause, student, movement)
  return movement
}
