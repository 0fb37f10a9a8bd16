/*
 * Lets staff read a student's movements and open practice requests, and lets administrators change
 * the balance by hand. A change is checked first and then goes either straight to the ledger as
 * funding or through `withdraw`, which also records what the money was for. Amounts are positive
 * until they are booked; the sign is turned only at the booking.
 */
import {
  find,
  form,
  missing,
  number,
  ofStudents,
  only,
  refuse,
  Refusal,
  text,
  type Answers,
  type Request,
} from '../answers'
import { shownToStaff } from '../appointments'
import { day } from '../dates'
import type { Student } from '../people'
import { learningMaterials } from '../products/learning-materials'
import { oneTimeProducts } from '../products/prices'
import { billed, partOf } from './billing'
import { cents, openRequests } from './holds'
import { book, type Cause } from './ledger'
import { movements } from './movements'
import { sell } from './sales'
import { enter } from './services'

/** Takes the money for a product of the price list, or just takes it. */
function withdraw(request: Request & Cause, student: Student, amount: number) {
  const { school, body } = request
  const { licenseId, productId, productType, note } = form(body, {
    licenseId: number,
    productId: number,
    productType: text,
    note: text,
  })
  // Without a product this is a plain withdrawal, and the licence may be missing. Every product
  // below needs one.
  if (!productId)
    return book(request, student, { action: 'manual_withdrawn', moneyAmount: -amount, licenseId, note })
  if (!licenseId) refuse({ licenseId: missing })
  const bought = { studentId: student.id, date: day(0), licenseId, cost: amount }
  if (productType === 'learning-material') {
    // The product is looked up here, before the ledger is touched. This path doesn't ask `billed`,
    // so an earlier purchase doesn't block another.
    enter(school, { ...bought, description: find(learningMaterials(school), productId).name, taxRate: 7 })
    const action = 'learning_material_bought'
    return book(request, student, { action, moneyAmount: -amount, licenseId, productId, note })
  }
  const { key } = find(oneTimeProducts(school), productId)
  // Missed lessons can be charged again and again, so they skip the check for products that are
  // billed once.
  if (key === 'missed') {
    enter(school, { ...bought, description: 'Versäumte Fahrstunde', taxRate: 19 })
    const action = 'special_product_bought'
    return book(request, student, { action, moneyAmount: -amount, licenseId, note })
  }
  // `partOf` maps the full and the partial basic amount to the same part, so either one blocks the
  // other. A mark without money blocks as well, since only the presence of a bill is tested.
  if (billed(school, student.id, licenseId)[partOf(key)])
    refuse({ oneTimeProductId: 'Dieses Produkt wurde für diese Klasse schon berechnet.' })
  return sell(request, student, { licenseId, key, amount, note })!
}

export const balance: Answers = {
  ...ofStudents({
    'GET /students/:id/history': ({ school, params }) =>
      movements(school).filter(({ studentId }) => studentId === Number(params.id)),

    'GET /students/:id/practice-requests': ({ school, params }) => {
      const student = find(school.students, params.id)
      return {
        studentName: student.fullName,
        totalBalance: student.balance,
        availableBalance: student.availableBalance,
        requests: openRequests(school, student).map(shownToStaff),
      }
    },
  }),

  ...only(['school-administrator'], {
    'PUT /students/:id/update-manual-balance': (request) => {
      const { school, params, body } = request
      const student = find(school.students, params.id)
      if (!student.quorvia || student.deletedAt)
        throw new Refusal(422, 'Das Guthaben dieses Fahrschülers kann nicht geändert werden.')
      const amount = cents(Number(body.amount ?? 0))
      // Written as a negation so that NaN is refused too, which `amount <= 0` would let through.
      // An absent amount is reported as missing, while -5 gets the message about amounts over 0.
      if (!(amount > 0)) refuse({ amount: body.amount ? 'Bitte geben Sie einen Betrag über 0 an.' : missing })
      const history =
        body.type === 'manual_withdrawn'
          ? withdraw(request, student, amount)
          : book(request, student, { action: 'manual_funded', moneyAmount: amount, note: text(body.note) })
      // The balances are read after the booking, so the answer shows the student as the booking
      // left them.
      return { balance: student.balance, availableBalance: student.availableBalance, history }
    },
  }),
}
