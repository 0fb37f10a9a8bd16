/*
 * Keeps what vehicles cost. The list starts with one expense for each service that began before
 * today, and the routes then search, add to, change or shorten that same list. New and changed
 * expenses both pass through read, which takes the vehicle from the path and not from the form.
 */
import { add, find, form, number, only, records, remove, require, text, type Request } from '../answers'
import { vehicleOf, services } from './services'
import { day } from '../dates'

interface Expense {
  id: number
  vehicleId: number
  /**
   * Derived expenses carry the id of their service here; those entered by hand carry what the form
   * sent.
   */
  vehicleServiceId: number | null
  type: string
  date: string
  /** Euros, as a text with a point. */
  amount: string
  description: string | null
}

/** What the last services have cost. */
export const expenses = records((school): Expense[] =>
  services(school)
    .filter(({ from }) => from < day(0))
    .map(({ id, vehicleId, from }, index) => ({
      id: index + 1,
      vehicleId,
      vehicleServiceId: id,
      type: 'MAINTENANCE_AND_SERVICING',
      date: from.slice(0, 10),
      amount: '289.90',
      description: 'Ölwechsel und Filter',
    })),
)

function read(request: Request) {
  const { body } = request
  require(body, 'type', 'date')
  const sent = form(body, { vehicleServiceId: number, type: String, date: String, description: text })
  // Two decimals are forced so that amounts look alike as text: 12.5 becomes "12.50".
  return { ...sent, vehicleId: vehicleOf(request), amount: Number(body.amount).toFixed(2) }
}

export const spending = only(['school-administrator'], {
  'GET /vehicles/:id/expenses': (request) => {
    const { serviceAppointmentId, types, dates } = request.query
    // One date means that single day, since the end falls back to the start: ["2025-05-17"] gives
    // 17 May alone. Without dates the range runs from '' to '9999' and leaves nothing out.
    const [first = '', last = first || '9999'] = (dates ?? []) as string[]
    return expenses(request.school).filter(
      (one) =>
        one.vehicleId === vehicleOf(request) &&
        (!serviceAppointmentId || one.vehicleServiceId === Number(serviceAppointmentId)) &&
        (!Array.isArray(types) || types.includes(one.type)) &&
        one.date >= first &&
        one.date <= last,
    )
  },
  'GET /vehicles/:id/expenses/:expense': ({ school, params }) => find(expenses(school), params.expense),
  'POST /vehicles/:id/expenses': (request) => add(expenses(request.school), read(request)),
  'PUT /vehicles/:id/expenses/:expense': (request) =>
    Object.assign(find(expenses(request.school), request.params.expense), read(request)),
  'DELETE /vehicles/:id/expenses/:expense': ({ school, params }) => remove(expenses(school), params.expense),
})
