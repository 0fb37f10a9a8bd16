import type { LearningMaterial } from '@/entities/LearningMaterial'
import type { OneTimeProduct } from '@/entities/OneTimeProduct'
import { dateFormat } from '@/helpers/texts'
import { amountText } from '@/helpers/money'
import { t } from '@/locales/I18n'

/** What was billed to a student for one licence. */
export interface LicenseBills {
  wasBasicAmountFullBilled?: boolean
  wasBasicAmountPartialBilled?: boolean
  basicAmountPayment?: string | number | null
  basicAmountBilledAt?: string | null
  wasLearningMaterialBilled?: boolean
  learningMaterialPayment?: string | number | null
  learningMaterialBilledAt?: string | null
}

interface ProductOption {
  /** Products and materials count their ids apart. */
  value: string
  title: string
  id: number
  type: 'one-time-product' | 'learning-material'
  /** Euros; none when the price list lacks it. */
  price: number | null
  disabled: boolean
  /** "05.05.2026, 1.200,50 €", as far as it is known. */
  billed: string
}

/** What was billed of a product. The full and the partial basic amount exclude each other: either closes both. */
function billOf(key: string, bills: LicenseBills) {
  const { wasBasicAmountFullBilled: full, wasBasicAmountPartialBilled: partial } = bills
  if (key.startsWith('basic_amount'))
    return {
      isClosed: full || partial,
      isBilled: key === 'basic_amount_full' ? full : partial,
      amount: bills.basicAmountPayment,
      at: bills.basicAmountBilledAt,
    }
  const isBilled = key === 'learning_material' && bills.wasLearningMaterialBilled
  return {
    isClosed: isBilled,
    isBilled,
    amount: bills.learningMaterialPayment,
    at: bills.learningMaterialBilledAt,
  }
}

interface Offer {
  products: readonly OneTimeProduct[]
  materials: readonly LearningMaterial[]
  bills: LicenseBills
  priceCategoryId: number | null
  licenseId: number
}

/** What can be billed to a student for a licence, at the prices of the student's list. */
export function productOptions({
  products,
  materials,
  bills,
  priceCategoryId,
  licenseId,
}: Offer): ProductOption[] {
  return [
    ...products.map((product): ProductOption => {
      const { isClosed, isBilled, amount, at } = billOf(product.key, bills)
      const facts = [at && dateFormat(at, 'dd.MM.yyyy'), amount && `${amountText(Number(amount))} €`]
      return {
        value: `${product.id}-one-time-product`,
        title: t(`one_time_product.${product.key}`),
        id: product.id,
        type: 'one-time-product',
        price: (priceCategoryId && product.getPrice(priceCategoryId, licenseId)?.price) ?? null,
        disabled: Boolean(isClosed),
        billed: isBilled ? facts.filter(Boolean).join(', ') : '',
      }
    }),
    ...materials
      .filter((material) => material.licenseId === licenseId && material.priceCategoryId === priceCategoryId)
      .map(({ id, name, price }): ProductOption => ({
        value: `${id}-learning-material`,
        title: name,
        id,
        type: 'learning-material',
        price,
        disabled: false,
        billed: '',
      })),
  ]
}
