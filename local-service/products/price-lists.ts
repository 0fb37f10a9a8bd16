/*
 * Answers requests about price lists and keeps the link between students and lists. A licence is
 * put on a list as not completed; `save` then adds rows to the shared price records until the
 * licence counts as completed, and that flag decides in turn what can be booked. Student counts
 * are worked out from the students at each request and never stored on the list. Input is read and
 * refused before anything is written.
 */
import {
  add,
  find,
  form,
  list,
  number,
  only,
  refuse,
  Refusal,
  remove,
  text,
  type Answers,
  type Request,
} from '../answers'
import { day, now } from '../dates'
import { licenses, priceLists } from '../reference-data'
import type { School } from '../school'
import { pricedProducts, prices, type ProductType } from './prices'

type PriceList = ReturnType<typeof priceLists>[number]

/**
 * The count follows from the students' own `priceCategoryId`, so nothing has to be updated here
 * when a student changes lists. Deleted students are left out and so don't keep a list from being
 * removed.
 */
function recordOf({ students }: School, priceList: PriceList) {
  const studentsIds = students
    .filter(({ priceCategoryId, deletedAt }) => priceCategoryId === priceList.id && !deletedAt)
    .map(({ id }) => id)
  return { ...priceList, studentsIds, studentsCount: studentsIds.length }
}

export const priceListRecords = (school: School) =>
  priceLists(school).map((priceList) => recordOf(school, priceList))

/** How a student pays for whom nobody has chosen yet. */
export function usualTerms(school: School) {
  // Without a default list the id is null, and `quorvia` is then false even for a school with
  // Stripe payment: paying that way needs a list to take prices from.
  const priceCategoryId = priceLists(school).find(({ isDefault }) => isDefault)?.id ?? null
  return { priceCategoryId, quorvia: school.record.isWithStripePayment && priceCategoryId !== null }
}

/** A price list that was scheduled is the student's from its day on. */
export function bringInForce({ students }: School) {
  const today = day(0)
  for (const student of students) {
    // The empty object lets students without a schedule fall through. A list scheduled for today
    // already applies. Clearing the schedule afterwards matters: otherwise the next call would put
    // the old choice back over a list chosen since.
    const { id, scheduledFrom } = student.scheduledPriceCategory ?? {}
    if (scheduledFrom && scheduledFrom <= today)
      Object.assign(student, { priceCategoryId: id, scheduledPriceCategory: null })
  }
}

/** The licences of a list with their prices, as its editor shows them. */
const licensesOf = (school: School, priceList: PriceList) =>
  priceList.licensesIds.map(({ id, completed }) => ({
    id,
    name: find(licenses(school), id).name,
    isCompleted: completed,
    prices: prices(school).filter((one) => one.priceCategoryId === priceList.id && one.licenseId === id),
  }))

/**
 * Serves making and renaming alike. Spaces are trimmed before counting, so " ab " has 2 characters
 * and is refused, as is a missing name.
 */
function nameOf({ body }: Request): string {
  const name = text(body.name)?.trim() ?? ''
  if (name.length < 3) refuse({ name: 'Der Name braucht mindestens 3 Zeichen.' })
  return name
}

/**
 * The licences start open on this list, even if they are completed on another one, because
 * `completed` belongs to the pair of list and licence.
 */
function chosenLicenses({ school, body }: Request) {
  const ids = list(Number)(body.licensesIds)
  if (!ids.length) refuse({ licensesIds: 'Bitte wählen Sie mindestens eine Klasse.' })
  return ids.map((id) => ({ id: find(licenses(school), id).id, completed: false }))
}

/** Prices are stored once. Nothing stays open when the licence is completed, and else only what costs nothing yet. */
function save({ school, body }: Request) {
  const { priceCategoryId, licenseId, products } = form(body, {
    priceCategoryId: number,
    licenseId: number,
    products: list((one) => form(one, { id: Number, type: text, price: Number })),
  })
  // Taken from the list's own entries, not from the school's licences, because this entry carries
  // the `completed` flag that is changed below.
  const license = find(find(priceLists(school), priceCategoryId).licensesIds, licenseId)
  if (license.completed) throw new Refusal(422, 'Die Preise dieser Klasse sind schon vollständig.')
  // Looks at the price records anew at each call, so the same test serves before the rows are
  // added and after. Id and type must both match: a one-time product and a lesson type can share
  // an id.
  const isStored = (id: number, type: string | null) =>
    prices(school).some(
      (one) =>
        one.priceCategoryId === priceCategoryId &&
        one.licenseId === licenseId &&
        one.productId === id &&
        one.productType === type,
    )
  // A price of 0 is stored only when the licence is being completed. With products at 65 and 0, an
  // ordinary save stores "65.00" and leaves the other open; with `isCompleted` it stores "0.00" as
  // well.
  const saved = products
    .filter(({ id, type, price }) => !isStored(id, type) && (price || body.isCompleted))
    .map(({ id: productId, type, price }) =>
      add(prices(school), {
        productId,
        productType: type as ProductType,
        price: price.toFixed(2),
        priceCategoryId: priceCategoryId!,
        licenseId: license.id,
        active: true,
        createdAt: now(),
      }),
    )
  // Has to come after the rows are added, since they count here. The licence is also completed
  // without the flag as soon as the last priced product has its row.
  license.completed =
    Boolean(body.isCompleted) ||
    pricedProducts(school, license.id).every(({ id, type }) => isStored(id, type))
  return { isPriceListCompleted: license.completed, prices: saved }
}

const ofTheOffice = only(['school-administrator'], {
  'GET /price-categories/:id': ({ school, params }) => {
    const priceList = find(priceLists(school), params.id)
    return { ...recordOf(school, priceList), licenses: licensesOf(school, priceList) }
  },
  'POST /price-categories': (request) => {
    const { school } = request
    // Both helpers can refuse, so they run before `add` and a refused request leaves no half-made
    // list.
    const fields = { name: nameOf(request), licensesIds: chosenLicenses(request), isDefault: false }
    return recordOf(school, add(priceLists(school), fields))
  },
  'PATCH /price-categories/:id/default': ({ school, params, body }) => {
    const chosen = find(priceLists(school), params.id)
    // Choosing a default clears the flag on all lists before the next line sets it on the chosen
    // one, so one default remains. If `body.isDefault` is false, other lists keep their flag and
    // only the chosen one loses it.
    for (const one of priceLists(school)) one.isDefault &&= !body.isDefault
    chosen.isDefault = Boolean(body.isDefault)
  },
  'GET /price-categories/:id/licenses': ({ school, params }) =>
    licensesOf(school, find(priceLists(school), params.id)),
  'POST /price-categories/:id/licenses': (request) => {
    const { school, params } = request
    const priceList = find(priceLists(school), params.id)
    // Licences already on the list are skipped, which keeps their `completed` flag and avoids a
    // second entry.
    const isNew = ({ id }: { id: number }) => !priceList.licensesIds.some((one) => one.id === id)
    priceList.licensesIds.push(...chosenLicenses(request).filter(isNew))
    return licensesOf(school, priceList)
  },
  'POST /prices/save': save,
  'PUT /prices/categories/:id': (request) => {
    const { school, params } = request
    const priceList = find(priceLists(school), params.id)
    priceList.name = nameOf(request)
    return recordOf(school, priceList)
  },
  'DELETE /prices/categories/:id': ({ school, params }) => {
    if (recordOf(school, find(priceLists(school), params.id)).studentsCount)
      throw new Refusal(422, 'Diese Preisliste hat noch Fahrschüler.')
    remove(priceLists(school), params.id)
  },
})

export const priceListAnswers: Answers = {
  ...ofTheOffice,
  // Instructors filter students by them.
  ...only(['school-administrator', 'teacher'], {
    'GET /price-categories': ({ school }) => priceListRecords(school),
  }),
}
