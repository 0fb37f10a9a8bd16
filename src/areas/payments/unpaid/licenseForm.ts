import type { OneTimeProduct } from '@/entities/OneTimeProduct'
import { amountOf, amountText } from '@/helpers/money'
import type { UnpaidLicense } from '@/services/StudentsApi'

type BasicPriceType = 'basic_amount_full' | 'basic_amount_partial'

/** What is billed for a licence. A part that was billed before is locked, and goes along as it was. */
export function formOf(license: UnpaidLicense) {
  const { wasBasicAmountFullBilled: full, wasBasicAmountPartialBilled: partial } = license
  const textOf = (isBilled: boolean, amount: string | null) => (isBilled ? amountText(Number(amount)) : '')
  return {
    licenseId: license.id,
    basicPriceDisabled: full || partial,
    basicPriceType: (full
      ? 'basic_amount_full'
      : partial
        ? 'basic_amount_partial'
        : null) as BasicPriceType | null,
    basicPriceAmount: textOf(full || partial, license.basicAmountPayment),
    learningMaterialDisabled: license.wasLearningMaterialBilled,
    learningMaterial: license.wasLearningMaterialBilled,
    learningMaterialAmount: textOf(license.wasLearningMaterialBilled, license.learningMaterialPayment),
    bill: true,
  }
}

type LicenseForm = ReturnType<typeof formOf>

export const hasNewBills = (form: LicenseForm) =>
  (form.learningMaterial && !form.learningMaterialDisabled) ||
  (form.basicPriceType !== null && !form.basicPriceDisabled)

export const bodyOf = (form: LicenseForm) => ({
  ...form,
  basicPriceAmount: amountOf(form.basicPriceAmount),
  learningMaterialAmount: amountOf(form.learningMaterialAmount),
})

/** The licence once this is billed. */
export const billedBy = (form: LicenseForm, license: UnpaidLicense): UnpaidLicense => ({
  ...license,
  wasBasicAmountFullBilled: form.basicPriceType === 'basic_amount_full',
  wasBasicAmountPartialBilled: form.basicPriceType === 'basic_amount_partial',
  wasLearningMaterialBilled: form.learningMaterial,
  basicAmountPayment: String(amountOf(form.basicPriceAmount)),
  learningMaterialPayment: String(amountOf(form.learningMaterialAmount)),
})

export const isBilled = (license: UnpaidLicense) =>
  (license.wasBasicAmountFullBilled || license.wasBasicAmountPartialBilled) &&
  license.wasLearningMaterialBilled

/** The price of a product as its field shows it; empty when the list has none. */
export function priceText(
  products: readonly OneTimeProduct[],
  key: string | null,
  list: number | null,
  license: number,
) {
  const product = products.find((one) => one.key === key)
  const price = list && product?.getPrice(list, license)?.price
  return price ? amountText(price) : ''
}
