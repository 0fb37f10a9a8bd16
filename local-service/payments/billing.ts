import { records } from '../answers'
import { day } from '../dates'
import type { Student } from '../people'
import { amounts } from '../products/prices'
import type { School } from '../school'

export type BasicAmountKey = 'basic_amount_full' | 'basic_amount_partial'
export type ProductKey = BasicAmountKey | 'learning_material'

export interface Bill {
  key: ProductKey
  /** Euros; none for what was only marked as paid. */
  amount: number | null
  billedAt: string | null
}

/** What is billed once to a student for a licence. The full and the partial basic amount exclude each other. */
interface LicenseBills {
  basicAmount?: Bill
  learningMaterial?: Bill
}

/** By student and licence. Nothing is known of students of before this was recorded; a large school still has all to bill. */
export const bills = records(({ students, size }) => {
  const all = new Map<string, LicenseBills>()
  for (const { id, licensesIds, createdBeforeBasePriceFeature } of students) {
    if (createdBeforeBasePriceFeature) continue
    const bill = (key: ProductKey): Bill => ({
      key,
      amount: amounts[key],
      billedAt: `${day(-30 - (id % 20))} 09:30:00`,
    })
    all.set(`${id}-${licensesIds[0]}`, {
      ...(id % 3 && { basicAmount: bill(id % 3 === 1 ? 'basic_amount_partial' : 'basic_amount_full') }),
      ...(id % 5 && size === 'small' && { learningMaterial: bill('learning_material') }),
    })
  }
  return all
})

export function billed(school: School, studentId: number, licenseId: number): LicenseBills {
  const key = `${studentId}-${licenseId}`
  if (!bills(school).has(key)) bills(school).set(key, {})
  return bills(school).get(key)!
}

/** Those that took money; a mark alone did not. */
export const billsOf = ({ basicAmount, learningMaterial }: LicenseBills) =>
  [basicAmount, learningMaterial]
    .filter((bill) => bill !== undefined)
    .filter(({ amount, billedAt }) => amount && billedAt)

export const partOf = (key: ProductKey) => (key === 'learning_material' ? 'learningMaterial' : 'basicAmount')

/** The billing state of a licence, as lists of licences carry it. */
export function billingState(school: School, { id }: Student, licenseId: number) {
  const { basicAmount, learningMaterial } = billed(school, id, licenseId)
  return {
    wasBasicAmountFullBilled: basicAmount?.key === 'basic_amount_full',
    wasBasicAmountPartialBilled: basicAmount?.key === 'basic_amount_partial',
    basicAmountPayment: basicAmount?.amount?.toFixed(2) ?? null,
    basicAmountBilledAt: basicAmount?.billedAt ?? null,
    wasLearningMaterialBilled: Boolean(learningMaterial),
    learningMaterialPayment: learningMaterial?.amount?.toFixed(2) ?? null,
    learningMaterialBilledAt: learningMaterial?.billedAt ?? null,
  }
}
