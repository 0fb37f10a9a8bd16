import { format, parseISO } from 'date-fns'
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
  samples,
  type Request,
} from '../answers'
import type { Appointment } from '../appointments'
import type { School } from '../school'

interface HappyHour {
  id: number
  licenseId: number
  lessonTypeId: number
  days: string[]
  /** "HH:mm" */
  timeFrom: string
  timeTo: string
  /** Euros, as a text with a point. */
  discount: string
}

const happyHours = samples((): HappyHour[] =>
  [
    { licenseId: 1, lessonTypeId: 1, days: ['mon', 'tue'], timeFrom: '06:00', timeTo: '08:00' },
    { licenseId: 1, lessonTypeId: 2, days: ['wed'], timeFrom: '06:00', timeTo: '08:00' },
    { licenseId: 4, lessonTypeId: 1, days: ['sat'], timeFrom: '06:00', timeTo: '07:30' },
  ].map((one, index) => ({ ...one, id: index + 1, discount: '7.50' })),
)

/** Euros for 45 minutes that a lesson costs less, by its start. */
export function discountOf(school: School, { licenseId, lessonTypeId, start }: Appointment): number {
  const [day, time] = format(parseISO(start), 'EEE HH:mm').toLowerCase().split(' ') as [string, string]
  const happyHour = happyHours(school).find(
    (one) =>
      one.licenseId === licenseId &&
      one.lessonTypeId === lessonTypeId &&
      one.days.includes(day) &&
      one.timeFrom <= time &&
      time < one.timeTo,
  )
  return Number(happyHour?.discount ?? 0)
}

function read({ body }: Request): Omit<HappyHour, 'id'> {
  const sent = form(body, {
    licenseId: Number,
    lessonTypeId: Number,
    days: list(String),
    timeFrom: text,
    timeTo: text,
    discount: number,
  })
  const { timeFrom, timeTo, days, discount } = sent
  if (!days.length || !timeFrom || !timeTo) refuse({ days: 'Bitte wählen Sie Tage und Uhrzeiten.' })
  return { ...sent, timeFrom, timeTo, discount: (discount ?? 0).toFixed(2) }
}

/** Two discounts on the same lesson at the same time can't both hold. */
function checkOverlap({ school }: Request, one: Omit<HappyHour, 'id'>, id?: number) {
  const overlap = happyHours(school).find(
    (other) =>
      other.id !== id &&
      other.licenseId === one.licenseId &&
      other.lessonTypeId === one.lessonTypeId &&
      other.days.some((day) => one.days.includes(day)) &&
      other.timeFrom < one.timeTo &&
      one.timeFrom < other.timeTo,
  )
  if (overlap) throw new Refusal(422, 'Zu dieser Zeit gibt es schon eine Happy Hour.', {}, { overlap })
}

export const happyHourAnswers = only(['school-administrator'], {
  'GET /school/happy-hours': ({ school }) => happyHours(school),
  'POST /school/happy-hours': (request) => {
    const sent = read(request)
    checkOverlap(request, sent)
    return add(happyHours(request.school), sent)
  },
  'PUT /school/happy-hours/:id': (request) => {
    const stored = find(happyHours(request.school), request.params.id)
    const sent = read(request)
    checkOverlap(request, sent, stored.id)
    return Object.assign(stored, sent)
  },
  'DELETE /school/happy-hours/:id': ({ school, params }) => remove(happyHours(school), params.id),
})
