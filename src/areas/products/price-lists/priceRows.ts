import { LessonType, OneTimeProduct, ProductPriceEntity } from '@/entities'
import { t, tCount } from '@/locales/I18n'
import type { ProductType } from '@/services/ProductsApi'

/** Something that a licence needs a price for. */
export interface PriceRow {
  /** Products and lesson types count their ids apart. */
  key: string
  id: number
  type: ProductType
  title: string
  /** The saved price. */
  price: ProductPriceEntity | undefined
}

/** Prices that are typed and not saved, under their common title. */
export interface TypedColumn {
  title: string
  rows: (PriceRow & { amount: number })[]
}

/** What a price list sells for a licence, in columns. */
export function priceColumns(priceCategoryId: number, licenseId: number) {
  const prices = ProductPriceEntity.query()
    .where('priceCategoryId', priceCategoryId)
    .where('licenseId', licenseId)
    .get()
    .filter(({ isCreated }) => isCreated)
  const row = (id: number, type: ProductType, title: string): PriceRow => ({
    key: `${type}-${id}`,
    id,
    type,
    title,
    // Of several the last one holds.
    price: prices.findLast((price) => price.productType === type && Number(price.productId) === id),
  })
  const lessons = LessonType.all().filter(
    ({ isPayable, forLicenses }) => isPayable && (!forLicenses || forLicenses.includes(licenseId)),
  )
  const rowsOf = (types: LessonType[]) => types.map(({ id, name }) => row(id, 'lesson-type', tCount(name, 1)))
  return [
    {
      title: 'label.one_time_product',
      rows: OneTimeProduct.all().map(({ id, key }) =>
        row(id, 'one-time-product', t(`one_time_product.${key}`)),
      ),
    },
    { title: 'label.lesson_types', rows: rowsOf(lessons.filter(({ group }) => group !== 'exam')) },
    { title: 'exams_title', rows: rowsOf(lessons.filter(({ group }) => group === 'exam')) },
  ]
}

/**
 * How the question before saving begins. What is free may be left for later, but only with something that is not; without
 * free prices the service sees by itself whether all are there.
 */
export function completion(amounts: readonly number[]) {
  const isAllFree = amounts.every((amount) => amount === 0)
  return { isCompleted: isAllFree, isAsked: amounts.includes(0), canWait: !isAllFree }
}
