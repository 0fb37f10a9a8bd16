/*
 * Turns an unpaid licence into a form for billing, then the form into a request body and into the
 * licence as it stands afterwards. The disabled flags set by formOf separate what was billed
 * before from what is new. What billedBy gives can go to isBilled, which tells whether anything is
 * left.
 */
import type { UnpaidLicense } from '@/services/StudentsApi'

type BasicPriceType = 'basic_amount_full' | 'basic_amount_partial'

/** What is billed for a licence. A part that was billed before is locked, and goes along as it was. */
export function formOf(license: UnpaidLicense) {
  const { wasBasicAmountFullBilled: full, wasBasicAmountPartialBilled: partial } = license
  // A part not yet billed starts at null, even if the licence holds an amount for it.
  const amountOf = (isBilled: boolean, amount: string | null) => (isBilled ? Number(amount) : null)
  return {
    licenseId: license.id,
    basicPriceDisabled: full || partial,
    basicPriceType: (full
      ? 'basic_amount_full'
      : partial
        ? 'basic_amount_partial'
        : null) as BasicPriceType | null,
    basicPriceAmount: amountOf(full || partial, license.basicAmountPayment),
    learningMaterialDisabled: license.wasLearningMaterialBilled,
    learningMaterial: license.wasLearningMaterialBilled,
    learningMaterialAmount: amountOf(license.wasLearningMaterialBilled, license.learningMaterialPayment),
    bill: true,
  }
}

type LicenseForm = ReturnType<typeof formOf>

/**
 * A part billed before is also ticked in the form, so only the disabled flag shows that it is not
 * new.
 */
export const hasNewBills = (form: LicenseForm) =>
  (form.learningMaterial && !form.learningMaterialDisabled) ||
  (form.basicPriceType !== null && !form.basicPriceDisabled)

/**
 * An amount left empty goes out as 0; the spread keeps the locked parts and their flags.
 */
export const bodyOf = (form: LicenseForm) => ({
  ...form,
  basicPriceAmount: form.basicPriceAmount ?? 0,
  learningMaterialAmount: form.learningMaterialAmount ?? 0,
})

/** The licence once this is billed. */
export const billedBy = (form: LicenseForm, license: UnpaidLicense): UnpaidLicense => ({
  ...license,
  wasBasicAmountFullBilled: form.basicPriceType === 'basic_amount_full',
  wasBasicAmountPartialBilled: form.basicPriceType === 'basic_amount_partial',
  wasLearningMaterialBilled: form.learningMaterial,
  basicAmountPayment: String(form.basicPriceAmount ?? 0),
  learningMaterialPayment: String(form.learningMaterialAmount ?? 0),
})

/**
 * Either kind of basic amount will do, but without the learning material the licence stays open.
 */
export const isBilled = (license: UnpaidLicense) =>
  (license.wasBasicAmountFullBilled || license.wasBasicAmountPartialBilled) &&
  license.wasLearningMaterialBilled
