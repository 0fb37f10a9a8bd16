/*
 * Answers what the page of one student shows: appointments, licences with their billing, price
 * lists and a few counts. Each route finds the student by the path and derives its answer from the
 * school's records; set-joker alone writes, and it is for administrators only. Days are compared
 * as text, which works because the year comes first.
 */
import { allAppointments, idsOf, shownToStaff } from './appointments'
import { find, flag, only, type Request } from './answers'
import { day } from './dates'
import { examNote } from './exam-notes'
import { billingState } from './payments/billing'
import { priceLists } from './reference-data'
import { licensesOf, priceListsOf } from './student-file'

const appointmentsOf = ({ school, params }: Request) => {
  const { id } = find(school.students, params.id)
  return allAppointments(school).filter((one) => !one.deletedAt && idsOf(one).includes(id))
}

/** What the page of one student asks for. */
export const studentProfile = {
  ...only(['school-administrator', 'teacher'], {
    'GET /students/:id/agenda': (request) => {
      // Sorting makes the order of the sent dates irrelevant: 2024-05-10 and 2024-05-03 give the
      // 3rd to the 10th, both included. One date means that day alone. With none, the range runs
      // from '' to '9', which lies after any date text starting with 1 or 2.
      const { startDates = [], type } = request.query as { startDates?: string[]; type?: string }
      const [from = '', to = from || '9'] = startDates.toSorted()
      return appointmentsOf(request)
        .filter((one) => !type || one.type === type)
        .filter(({ start }) => start.slice(0, 10) >= from && start.slice(0, 10) <= to)
        .map(shownToStaff)
    },
    'GET /students/:id/events': ({ school, params, query }) => {
      // Doesn't go through appointmentsOf, because that drops deleted appointments and withTrashed
      // asks for them.
      const { id } = find(school.students, params.id)
      return allAppointments(school)
        .filter((one) => idsOf(one).includes(id) && (flag(query.withTrashed) || !one.deletedAt))
        .filter(({ licenseId }) => !query.license || licenseId === Number(query.license))
        .map(shownToStaff)
    },
    'GET /students/:id/licenses': ({ school, params }) => {
      const student = find(school.students, params.id)
      // Billing is spread last, so its fields win if names clash.
      return licensesOf(school, student).map((license) => ({
        ...license,
        readyForExam: examNote(school, student.id, license.id).readyForExam,
        priorityScore: examNote(school, student.id, license.id).priorityScore,
        ...billingState(school, student, license.id),
      }))
    },
    'GET /students/:id/price-lists': ({ school, params }) =>
      priceListsOf(school, find(school.students, params.id)),
    'GET /cards/students/:id/payments': ({ school, params }) => {
      const { priceCategoryId } = find(school.students, params.id)
      return { priceList: priceLists(school).find(({ id }) => id === priceCategoryId)?.name ?? '' }
    },
    'GET /cards/students/:id/agenda': (request) => ({
      countOfEventsInLastMonth: appointmentsOf(request).filter(
        ({ start }) => start >= day(-30) && start < `${day(0)} 24`,
      ).length,
    }),
  }),
  ...only(['school-administrator'], {
    'POST /students/:id/set-joker': ({ school, params }) => {
      find(school.students, params.id).joker = true
    },
  }),
}
