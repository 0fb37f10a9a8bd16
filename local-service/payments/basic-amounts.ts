/*
 * Tells which licences of a student have their basic amount and learning material settled, and
 * lets staff settle them. There are two ways: a mark says that something was paid without moving
 * money, and a sale through `sell` charges the student. Both are read from the object that
 * `billed` returns per student and licence, and that object is changed in place. A part counts as
 * settled as soon as it holds either kind.
 */
import { find, flag, form, list, number, only, Refusal, text, type Answers } from '../answers'
import { german } from '../dates'
import { alphabet, type Student } from '../people'
import type { School } from '../school'
import { licenses, priceLists } from '../reference-data'
import { billed, billingState, type BasicAmountKey, type Bill } from './billing'
import { cents } from './holds'
import { sell } from './sales'

/**
 * Gives null both for a missing bill and for a mark, which has no date.
 */
const billedOn = (bill?: Bill) => (bill?.billedAt ? german(bill.billedAt) : null)

const licensesOf = (school: School, { licensesIds }: Student) =>
  licenses(school).filter(({ id }) => licensesIds.includes(id))

function basePayments(school: School, student: Student) {
  return licensesOf(school, student).map(({ id, name, icon }) => {
    // `billed` creates an empty entry for a licence it doesn't know, so the two parts can be taken
    // out without a check.
    const { basicAmount, learningMaterial } = billed(school, student.id, id)
    return {
      license: name,
      licenseIcon: icon,
      licenseId: id,
      paidCompletely: Boolean(basicAmount && learningMaterial),
      basePriceFull: basicAmount?.key === 'basic_amount_full',
      basePricePartial: basicAmount?.key === 'basic_amount_partial',
      // What was billed can't be taken back; a mark can.
      basePrice: Boolean(basicAmount?.billedAt),
      basePriceDate: billedOn(basicAmount),
      basePriceAmount: basicAmount?.amount ?? null,
      learningMaterial: Boolean(learningMaterial),
      learningMaterialDate: billedOn(learningMaterial),
      learningMaterialAmount: learningMaterial?.amount ?? null,
    }
  })
}

/**
 * The empty date is what tells a mark from a bill: code here tests `billedAt` to see whether a
 * basic amount may still be changed.
 */
const mark = { amount: null, billedAt: null }

/** Students whose licences were not billed whole yet. */
export function unpaidStudents(school: School) {
  const items = school.students
    .filter(({ deletedAt }) => !deletedAt)
    .flatMap((student) => {
      // One missing part is enough to keep a licence in the list. A student with a full basic
      // amount but no learning material still appears, with that licence alone; students with
      // nothing open drop out through the empty array.
      const unpaid = licensesOf(school, student).filter(({ id }) => {
        const { basicAmount, learningMaterial } = billed(school, student.id, id)
        return !basicAmount || !learningMaterial
      })
      if (!unpaid.length) return []
      const { id, fullName, priceCategoryId, createdAt, quorvia, balance } = student
      return {
        id,
        fullName,
        priceListId: priceCategoryId,
        priceListName: priceLists(school).find((one) => one.id === priceCategoryId)?.name ?? null,
        createdAt: german(createdAt),
        quorvia,
        balance,
        licenses: unpaid.map((one) => ({
          id: one.id,
          name: one.name,
          icon: one.icon,
          ...billingState(school, student, one.id),
        })),
      }
    })
    .sort((one, other) => alphabet.compare(one.fullName, other.fullName))
  // The sort before this works on the new array, so the order of `school.students` stays as it
  // was.
  return { items, count: items.length }
}

export const basicAmounts: Answers = {
  ...only(['school-administrator', 'teacher'], {
    'GET /students/:id/base-payments': ({ school, params }) =>
      basePayments(school, find(school.students, params.id)),

    'POST /students/:id/base-payments': ({ school, params, body }) => {
      const student = find(school.students, params.id)
      // Marks are only for students from before these payments were recorded; for others the bills
      // themselves tell what was paid.
      if (!student.createdBeforeBasePriceFeature)
        throw new Refusal(422, 'Bei diesem Fahrschüler ist bekannt, was bezahlt wurde.')
      // `Object.values` accepts an array of rows as well as an object with rows under any keys,
      // because the licence is read from the row.
      const rows = list((row) =>
        form(row, { licenseId: Number, basePriceFull: flag, basePricePartial: flag, learningMaterial: flag }),
      )(Object.values(body.data as object))
      for (const { licenseId, basePriceFull, basePricePartial, learningMaterial } of rows) {
        const own = billed(school, student.id, licenseId)
        // If both flags are sent, the full amount wins.
        const key = basePriceFull ? 'basic_amount_full' : 'basic_amount_partial'
        // A billed basic amount stays untouched. Otherwise the row decides: a flag sets or
        // replaces the mark, and no flag clears it.
        if (!own.basicAmount?.billedAt)
          own.basicAmount = basePriceFull || basePricePartial ? { ...mark, key } : undefined
        // `??=` keeps an existing bill with its amount and date instead of replacing it with a
        // mark.
        if (learningMaterial) own.learningMaterial ??= { ...mark, key: 'learning_material' }
      }
    },
  }),

  ...only(['school-administrator'], {
    'GET /students/unpaid-students': ({ school }) => unpaidStudents(school),

    'POST /students/:id/pay-for-license': (request) => {
      const { school, params, body } = request
      const student = find(school.students, params.id)
      const sent = form(body, {
        licenseId: Number,
        basicPriceDisabled: flag,
        basicPriceType: text,
        basicPriceAmount: number,
        learningMaterialDisabled: flag,
        learningMaterial: flag,
        learningMaterialAmount: number,
      })
      const { licenseId } = sent
      const own = billed(school, student.id, licenseId)
      // Becomes false when the part is disabled and null when no type was sent; both mean that no
      // basic amount is sold.
      const basicAmount = !sent.basicPriceDisabled && (sent.basicPriceType as BasicAmountKey | null)
      const learningMaterial = !sent.learningMaterialDisabled && sent.learningMaterial
      // Both or none: somebody else may have been quicker.
      if ((basicAmount && own.basicAmount) || (learningMaterial && own.learningMaterial))
        throw new Refusal(422, 'Das wurde für diese Klasse schon berechnet.')
      if (basicAmount)
        sell(request, student, { licenseId, key: basicAmount, amount: cents(sent.basicPriceAmount ?? 0) })
      if (learningMaterial)
        sell(request, student, {
          licenseId,
          key: 'learning_material',
          amount: cents(sent.learningMaterialAmount ?? 0),
        })
    },
  }),
}
