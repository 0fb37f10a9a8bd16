/*
 * Holds the price records of a school and decides from them what a lesson costs and whether it can
 * be booked. A price belongs to a list, a licence and a product, and the starting rows are built
 * from the price lists, the licences completed on them and the payable lesson types. Looking up an
 * amount and checking a booking are separate paths: the first falls back to a usual price, the
 * second refuses when no active price on a completed licence is found.
 */
import { find, isChosen, only, records, Refusal, type Answers } from '../answers'
import { textOf } from '../locales'
import { lessonTypes, licenses, priceLists } from '../reference-data'
import type { School } from '../school'

/** Euros by the product's key. */
export const amounts = {
  basic_amount_full: 450,
  basic_amount_partial: 190.5,
  learning_material: 79.9,
  missed: 65,
}

/** Euros for 45 minutes, where a list begins with prices. */
const lessonPrice = 65

/**
 * The ids follow the order of the keys in `amounts`, and the starting rows in `prices` count the
 * same way to fill `productId`. Both must keep that order, or prices land on the wrong product.
 */
export const oneTimeProducts = records(() =>
  (Object.keys(amounts) as (keyof typeof amounts)[]).map((key, index) => ({
    id: index + 1,
    order: index,
    key,
    deletedAt: null,
  })),
)

/**
 * Both kinds number their ids from 1, so a `productId` means nothing without its type.
 */
export type ProductType = 'one-time-product' | 'lesson-type'

/**
 * One row for a product on one list and licence. Starting one-time amounts are full on the default
 * list and 80 percent elsewhere: 190.5 becomes "190.50" or "152.40". Lessons start at "65.00" on
 * both.
 */
interface Price {
  id: number
  priceCategoryId: number
  licenseId: number
  productId: number
  productType: ProductType
  /** Euros, as a text with a point. */
  price: string
  /**
   * Switching this off stops the lesson type from being offered, but `priceOf` still reads the
   * amount.
   */
  active: boolean
  createdAt: string
}

/** The lessons that a licence needs a price for. */
const pricedLessons = (school: School, licenseId: number) =>
  lessonTypes(school).filter(
    ({ payable, forLicenses }) => payable === 'payable' && (!forLicenses || forLicenses.includes(licenseId)),
  )

/** All that a licence needs a price for. */
export const pricedProducts = (school: School, licenseId: number) => [
  ...oneTimeProducts(school).map(({ id }) => ({ id, type: 'one-time-product' as ProductType })),
  ...pricedLessons(school, licenseId).map(({ id }) => ({ id, type: 'lesson-type' as ProductType })),
]

/** Lists that are made later begin without prices. */
export const prices = records((school): Price[] =>
  priceLists(school)
    .flatMap(({ id: priceCategoryId, isDefault, licensesIds }) =>
      licensesIds
        .filter(({ completed }) => completed)
        .flatMap(({ id: licenseId }) => [
          ...Object.values(amounts).map((amount, index) => ({
            productType: 'one-time-product' as ProductType,
            productId: index + 1,
            price: (isDefault ? amount : amount * 0.8).toFixed(2),
            priceCategoryId,
            licenseId,
          })),
          ...pricedLessons(school, licenseId).map(({ id: productId }) => ({
            productType: 'lesson-type' as ProductType,
            price: lessonPrice.toFixed(2),
            productId,
            priceCategoryId,
            licenseId,
          })),
        ]),
    )
    .map((price, index) => ({ ...price, id: index + 1, active: true, createdAt: '2025-01-01 09:00:00' })),
)

/** Which lesson types a price list offers: those with a price, for the licences that are complete. */
export function offeredLessonTypes(school: School) {
  // List and licence are joined into one text, such as "2-1", because a set compares texts by
  // value but arrays and objects by identity.
  const complete = new Set(
    priceLists(school).flatMap(({ id, licensesIds }) =>
      licensesIds.filter(({ completed }) => completed).map((license) => `${id}-${license.id}`),
    ),
  )
  // Rows with `active` false stay in the result as not enabled, so callers have to look at
  // `isEnabled`.
  return prices(school)
    .filter(
      ({ productType, priceCategoryId, licenseId }) =>
        productType === 'lesson-type' && complete.has(`${priceCategoryId}-${licenseId}`),
    )
    .map(({ priceCategoryId, licenseId, productId: lessonTypeId, active: isEnabled }) => ({
      id: `${priceCategoryId}-${licenseId}-${lessonTypeId}`,
      priceCategoryId,
      licenseId,
      lessonTypeId,
      isEnabled,
    }))
}

type Payer = { quorvia: boolean; priceCategoryId: number | null }
/**
 * Either id can be null. A null matches no price row, so `lessonPriceFor` then gives the usual 65.
 */
type Lesson = { licenseId: number | null; lessonTypeId: number | null }

const priceOf = (school: School, { priceCategoryId }: Payer, { licenseId, lessonTypeId }: Lesson) =>
  prices(school).find(
    (one) =>
      one.productType === 'lesson-type' &&
      one.productId === lessonTypeId &&
      one.licenseId === licenseId &&
      one.priceCategoryId === priceCategoryId,
  )?.price

/** Euros for 45 minutes. */
export const lessonPriceFor = (school: School, payer: Payer, lesson: Lesson) =>
  Number(priceOf(school, payer, lesson) ?? lessonPrice)

/** Whoever pays from a balance can't book what the own price list has no price for. A request can wait for a list. */
export function checkPrice(school: School, payer: Payer, lesson: Lesson) {
  const { licenseId, lessonTypeId } = lesson
  // Licence ids start at 1, so 0 stands for no licence and matches none that a lesson type is
  // restricted to.
  const isPriced = pricedLessons(school, licenseId ?? 0).some(({ id }) => id === lessonTypeId)
  // Nothing is checked for lessons that need no price, such as `gratis_exam`, or `mtl_exam` with a
  // licence other than B197. Past this line the list and the licence are both known, which the
  // lookups for the message rely on.
  if (!payer.quorvia || !payer.priceCategoryId || !licenseId || !isPriced) return
  // A price row alone isn't enough: it must be active, and the licence must be completed on the
  // payer's list.
  const isOffered = offeredLessonTypes(school).some(
    (one) =>
      one.isEnabled &&
      one.priceCategoryId === payer.priceCategoryId &&
      one.licenseId === licenseId &&
      one.lessonTypeId === lessonTypeId,
  )
  if (isOffered) return
  const message = textOf('alert.prices_for_license_missing')
    .replace('{licenseName}', find(licenses(school), licenseId).name)
    .replace('{priceCategory}', find(priceLists(school), payer.priceCategoryId).name)
  throw new Refusal(422, message)
}

export const pricing: Answers = {
  ...only(['school-administrator', 'teacher'], {
    'GET /one-time-products': ({ school }) => oneTimeProducts(school),
    'GET /prices': ({ school, query }) =>
      prices(school).filter(
        ({ priceCategoryId, licenseId, productType }) =>
          isChosen(query.priceCategoryId, priceCategoryId) &&
          isChosen(query.licensesIds, licenseId) &&
          isChosen(query.productType, productType),
      ),
  }),

  ...only(['school-administrator'], {
    'PATCH /prices/:id/active-status': ({ school, params, body }) => {
      // Changes the stored row itself, so the next `checkPrice` already goes by it.
      find(prices(school), params.id).active = Boolean(body.active)
    },
  }),
}
