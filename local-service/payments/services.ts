import { records } from '../answers'
import { allAppointments, idsOf, type Appointment } from '../appointments'
import { day, now } from '../dates'
import { textOf } from '../locales'
import type { Student } from '../people'
import { lessonTypes } from '../reference-data'
import type { School } from '../school'
import { billed, billsOf, type Bill } from './billing'
import { cents } from './holds'

/** Something that a student is billed for: a lesson, a product, or what staff entered. */
export interface Service {
  id: number
  date: string
  description: string
  licenseId: number | null
  /** Euros, with tax. */
  cost: number
  /** Percent. */
  taxRate: number
  /** The lesson that it follows from. */
  appointmentId?: number
  /** By hand, so it can be deleted. */
  isEntered?: true
}

/** Ids of services by what they follow from, which keeps them the same at every look. */
const ids = records(() => new Map<string, number>())

function idOf(school: School, source: string) {
  const known = ids(school)
  if (!known.has(source)) known.set(source, known.size + 1)
  return known.get(source)!
}

interface EnteredService extends Service {
  studentId: number
  createdAt: string
}

/** What staff entered by hand. Some of it lacks a licence. */
export const enteredServices = records((school): EnteredService[] =>
  school.students
    .filter(({ id }) => id % 4 === 3)
    .map(({ id: studentId }) => ({
      id: idOf(school, `seed-${studentId}`),
      studentId,
      createdAt: `${day(-12)} 11:15:00`,
      date: day(-12),
      description: 'Ersatz für ein verlorenes Lehrbuch',
      licenseId: null,
      cost: 12.5,
      taxRate: 7,
      isEntered: true,
    })),
)

export function enter(school: School, service: Omit<EnteredService, 'id' | 'createdAt'>): EnteredService {
  const createdAt = now()
  const entered: EnteredService = {
    ...service,
    isEntered: true,
    createdAt,
    id: idOf(school, `entered-${ids(school).size}`),
  }
  enteredServices(school).push(entered)
  return entered
}

const fromLesson = (school: School, lesson: Appointment): Service => ({
  id: idOf(school, `lesson-${lesson.id}`),
  date: lesson.start.slice(0, 10),
  description: textOf(lessonTypes(school).find(({ id }) => id === lesson.lessonTypeId)?.name ?? ''),
  licenseId: lesson.licenseId,
  cost: cents(lesson.cost - lesson.refundedAmount),
  taxRate: 19,
  appointmentId: lesson.id,
})

const fromBill = (
  school: School,
  studentId: number,
  licenseId: number,
  { key, amount, billedAt }: Bill,
): Service => ({
  id: idOf(school, `${key}-${studentId}-${licenseId}`),
  date: billedAt!.slice(0, 10),
  description: textOf(`one_time_product.${key}`),
  licenseId,
  cost: amount!,
  taxRate: key === 'learning_material' ? 7 : 19,
})

/** What was delivered to a student until now, oldest first. */
export function servicesOf(school: School, { id, licensesIds }: Student): Service[] {
  const moment = now()
  const lessons = allAppointments(school).filter(
    (one) => one.cost && !one.deletedAt && one.start <= moment && idsOf(one).includes(id),
  )
  const products = licensesIds.flatMap((licenseId) =>
    billsOf(billed(school, id, licenseId)).map((bill) => fromBill(school, id, licenseId, bill)),
  )
  return [
    ...lessons.map((lesson) => fromLesson(school, lesson)),
    ...products,
    ...enteredServices(school).filter(({ studentId }) => studentId === id),
  ].sort((one, other) => one.date.localeCompare(other.date))
}
