/*
 * Sets what a student has paid against what was delivered, as two totals, as a filtered overview
 * and as a PDF. Payments are picked from the school's movements, services come from `servicesOf`,
 * and totals are rounded to cents. The export calls the same `overview` with its own request, so
 * the document follows the same filters as the screen. A separate route gives a licence to an
 * entered service that has none.
 */
import { find, list, number, ofStudents, only, refuse, Refusal, type Answers, type Request } from '../answers'
import { german } from '../dates'
import { textOf } from '../locales'
import type { Student } from '../people'
import { euros, pdf } from '../pdf'
import { licenses } from '../reference-data'
import type { School } from '../school'
import { cents } from './holds'
import { isPayment, movements } from './movements'
import { enteredServices, servicesOf } from './services'

const paymentsOf = (school: School, { id }: Student) =>
  movements(school).filter((one) => one.studentId === id && isPayment(one))

/**
 * Rounds the finished sum because decimal euros leave remnants: 0.1 + 0.2 gives
 * 0.30000000000000004, which becomes 0.3. An empty list gives 0.
 */
const sumOf = (amounts: number[]) => cents(amounts.reduce((sum, amount) => sum + amount, 0))

/** What a student has paid, and what was delivered for it. */
export const costsOf = (school: School, student: Student) => ({
  payments: sumOf(paymentsOf(school, student).map(({ moneyAmount }) => moneyAmount)),
  servicesCosts: sumOf(servicesOf(school, student).map(({ cost }) => cost)),
})

function overview({ school, params, query }: Request) {
  const student = find(school.students, params.id)
  // Dates are compared as text. The default '9' sorts after every year that begins with 1 or 2, so
  // a missing limit shuts nothing out.
  const { from = '', to = '9' } = query as { from?: string; to?: string }
  const chosen = list(Number)(query.licenses)
  // An empty choice takes every service. One without a licence counts as 0, so the choice 0 and 3
  // finds services of licence 3 and those with none.
  const isChosen = (licenseId: number | null) => !chosen.length || chosen.includes(licenseId ?? 0)
  // Service limits are cut to the day, payment limits are not: with a start at noon, a service of
  // that day is still listed, but a payment made at nine is not.
  return {
    services: servicesOf(school, student)
      .filter(
        ({ date, licenseId }) => date >= from.slice(0, 10) && date <= to.slice(0, 10) && isChosen(licenseId),
      )
      .map(({ id, description, date, licenseId, cost }) => {
        const name = licenses(school).find((one) => one.id === licenseId)?.name
        return { id, description, date, licenseId, license: name ? { name } : null, cost }
      }),
    // Money that came in belongs to no licence.
    payments: paymentsOf(school, student)
      .filter(({ createdAt }) => createdAt >= from && createdAt <= to)
      .map(({ id, action, createdAt, note, moneyAmount }) => ({
        id,
        action,
        createdAt,
        note: note ?? '',
        moneyAmount: moneyAmount.toFixed(2),
      })),
  }
}

export const costs: Answers = {
  ...ofStudents({
    'GET /students/:id/costs-overview': (request) => overview(request),
  }),

  ...only(['school-administrator', 'teacher'], {
    'GET /students/:id/costs-overview/export': (request) => {
      const { fullName, quorvia } = find(request.school.students, request.params.id)
      // Payment amounts arrive as text with two decimals, so the sum below turns them back into
      // numbers; otherwise + would join the strings.
      const { services, payments } = overview(request)
      return pdf(`Kostenübersicht ${fullName}`, [
        '',
        'Erbrachte Leistungen',
        ...services.map(
          (one) => `${german(one.date)}  ${one.description}  ${one.license?.name ?? '-'}  ${euros(one.cost)}`,
        ),
        `Summe: ${euros(sumOf(services.map(({ cost }) => cost)))}`,
        ...(quorvia ? ['', 'Zahlungen'] : []),
        ...payments.map(
          (one) =>
            `${german(one.createdAt)}  ${textOf(`history_action.${one.action}`)}  ${euros(one.moneyAmount)}`,
        ),
        ...(quorvia
          ? [`Summe: ${euros(sumOf(payments.map(({ moneyAmount }) => Number(moneyAmount))))}`]
          : []),
      ])
    },

    'PUT /students/:id/services/:serviceId': ({ school, params, body }) => {
      const student = find(school.students, params.id)
      // The search covers this student's entered services alone, so the id of another student's
      // service finds nothing.
      const service = find(
        enteredServices(school).filter(({ studentId }) => studentId === student.id),
        params.serviceId,
      )
      const licenseId = number(body.licenseId)
      // A licence can be set here once; a later request cannot replace it.
      if (service.licenseId) throw new Refusal(422, 'Diese Leistung hat schon eine Klasse.')
      if (!licenseId || !student.licensesIds.includes(licenseId))
        refuse({ licenseId: 'Bitte wählen Sie eine Klasse des Fahrschülers.' })
      service.licenseId = licenseId
      const { id, name } = find(licenses(school), licenseId)
      return { license: { id, name } }
    },
  }),
}
