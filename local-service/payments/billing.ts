import { records } from '../answers'
import { day, type Student } from '../people'
import { amounts } from '../products'
import type { School } from '../school'

export type ProductKey = 'basic_amount_full' | 'basic_amount_partial' | 'learning_material'

/** A product that is billed once to a student for a licence. */
export interface Billing {
  studentId: number
  licenseId: number
  key: ProductKey
  /** Euros; none for what was only marked as paid. */
  amount: number | null
  billedAt: string | null
}

/** Students of before this was recorded have none; in a large school nobody's learning material was billed yet. */
export const billings = records(({ students, size }): Billing[] =>
  students
    .filter(({ createdBeforeBasePriceFeature }) => !createdBeforeBasePriceFeature)
    .flatMap(({ id, licensesIds: [licenseId = 1] }) => {
      const basicAmount = id % 3 === 1 ? 'basic_amount_partial' : 'basic_amount_full'
      const keys: ProductKey[] = id % 3 ? [basicAmount] : []
      if (size === 'small' && id % 5) keys.push('learning_material')
      const billedAt = `${day(-30 - (id % 20))} 09:30:00`
      return keys.map((key) => ({ studentId: id, licenseId, key, amount: amounts[key], billedAt }))
    }),
)

/** What was billed to a student for a licence. */
export function billed(school: School, studentId: number, licenseId: number) {
  const own = billings(school).filter((one) => one.studentId === studentId && one.licenseId === licenseId)
  const byKey = (key: ProductKey) => own.find((one) => one.key === key)
  const [full, partial] = [byKey('basic_amount_full'), byKey('basic_amount_partial')]
  return { full, partial, basicAmount: full ?? partial, learningMaterial: byKey('learning_material') }
}

/** The billing state of a licence, as lists of licences carry it. */
export function billingState(school: School, { id }: Student, licenseId: number) {
  const { full, partial, basicAmount, learningMaterial } = billed(school, id, licenseId)
  return {
    wasBasicAmountFullBilled: Boolean(full),
    wasBasicAmountPartialBilled: Boolean(partial),
    basicAmountPayment: basicAmount?.amount?.toFixed(2) ?? null,
    basicAmountBilledAt: basicAmount?.billedAt ?? null,
    wasLearningMaterialBilled: Boolean(learningMaterial),
    learningMaterialPayment: learningMaterial?.amount?.toFixed(2) ?? null,
    learningMaterialBilledAt: learningMaterial?.billedAt ?? null,
  }
}
