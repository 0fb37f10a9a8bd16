import { groupBy } from '../../src/helpers/lists'
import { records } from '../answers'
import { allAppointments, idsOf } from '../appointments'
import { day } from '../dates'
import { inTurn, type Student } from '../people'
import type { School } from '../school'
import { bills, billsOf, type ProductKey } from './billing'
import { cents } from './holds'
import { enteredServices } from './services'

/** One movement of a student's balance. */
export interface Movement {
  id: number
  studentId: number
  createdAt: string
  action: string
  /** Euros: positive in, negative out. */
  moneyAmount: number
  balanceAfter: number
  note: string | null
  eventId: number | null
  licenseId: number | null
  /** The learning material that was bought. */
  productId: number | null
  author: { name: string; avatar: string | null } | null
}

const paid = ['funds_added', 'payment_refunded', 'payment_bonus', 'manual_funded', 'manual_withdrawn']

/** Money that came in or went out again. All else was bought from it, or given back. */
export const isPayment = ({ action }: { action: string }) => paid.includes(action)

export const saleAction = (key: ProductKey) =>
  key === 'learning_material' ? 'learning_material_bought' : 'basic_amount_bought'

type Charge = Pick<Movement, 'studentId' | 'createdAt' | 'action' | 'moneyAmount'> & Partial<Movement>

function charges(school: School): Charge[] {
  const lessons = allAppointments(school)
    .filter(({ boughtAt, cost }) => boughtAt && cost)
    .map((one) => ({
      studentId: idsOf(one)[0]!,
      createdAt: one.boughtAt!,
      action: 'event_created',
      moneyAmount: -one.cost,
      eventId: one.id,
      licenseId: one.licenseId,
    }))
  const products = [...bills(school)].flatMap(([name, own]) => {
    const [studentId, licenseId] = name.split('-').map(Number) as [number, number]
    return billsOf(own).map(({ key, amount, billedAt: createdAt }) => ({
      studentId,
      licenseId,
      createdAt: createdAt!,
      action: saleAction(key),
      moneyAmount: -amount!,
    }))
  })
  const entered = enteredServices(school).map(
    ({ studentId, licenseId, cost, createdAt, description: note }) => ({
      studentId,
      licenseId,
      createdAt,
      action: 'service_created',
      moneyAmount: -cost,
      note,
    }),
  )
  return [...lessons, ...products, ...entered]
}

/** Payments that leave today's balance: one at the start, and one this month. Some students brought the first in cash. */
function payments({ id, balance, oldSystemBalance, createdAt }: Student, spent: Charge[]): Charge[] {
  const paid = cents(
    balance - (oldSystemBalance ?? 0) - spent.reduce((sum, { moneyAmount }) => sum + moneyAmount, 0),
  )
  const [first = createdAt] = [createdAt, ...spent.map((one) => one.createdAt)].sort()
  const distance = id % new Date().getDate()
  const minute = String(id % 60).padStart(2, '0')
  // What was paid today is over, however early it is.
  const time = distance ? `17:${minute}:00` : `00:00:${minute}`
  const latest = { studentId: id, createdAt: `${day(-distance)} ${time}` }
  if (paid < 0) return [{ ...latest, action: 'manual_withdrawn', moneyAmount: paid }]
  const share = Math.min(paid, inTurn([50, 100, 200], id))
  const action = id % 4 === 2 ? 'manual_funded' : 'funds_added'
  return [
    { studentId: id, createdAt: `${first.slice(0, 10)} 07:45:00`, action, moneyAmount: cents(paid - share) },
    { ...latest, action: 'funds_added', moneyAmount: share },
  ].filter(({ moneyAmount }) => moneyAmount)
}

/** Somebody paid twice by mistake, and got it back from the payment provider. */
const refunded = ({ id }: Student): Charge[] =>
  id % 11 === 5
    ? [
        { studentId: id, createdAt: `${day(-9)} 16:40:00`, action: 'funds_added', moneyAmount: 40 },
        { studentId: id, createdAt: `${day(-8)} 09:15:00`, action: 'payment_refunded', moneyAmount: -40 },
      ]
    : []

/** Every movement of every balance. It begins with how today's balances came about: what was bought, and paid for it. */
export const movements = records((school): Movement[] => {
  const spent = groupBy(charges(school), ({ studentId }) => studentId)
  const [{ fullName: name, avatar }] = school.administrators as [School['administrators'][0]]
  const all: Movement[] = []
  for (const student of school.students.filter(({ quorvia }) => quorvia)) {
    const own = spent.get(student.id) ?? []
    let balance = student.oldSystemBalance ?? 0
    for (const one of [...own, ...payments(student, own), ...refunded(student)].sort((a, b) =>
      a.createdAt < b.createdAt ? -1 : 1,
    )) {
      balance = cents(balance + one.moneyAmount)
      const author = one.action.startsWith('manual') ? { name, avatar } : null
      const none = { note: null, eventId: null, licenseId: null, productId: null }
      all.push({ ...none, ...one, author, balanceAfter: balance, id: all.length + 1 })
    }
  }
  return all
})
