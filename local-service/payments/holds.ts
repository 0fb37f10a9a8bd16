import { allAppointments, idsOf, type Appointment } from '../appointments'
import { now } from '../dates'
import type { Student } from '../people'
import type { School } from '../school'

export const cents = (sum: number) => Math.round(sum * 100) / 100

/** Nobody can answer any more once the time has come. */
const isOpenRequest = ({ type, status, start, deletedAt }: Appointment) =>
  type === 'PRACTICE' && status === 'REQUESTED' && start > now() && !deletedAt

export const openRequests = (school: School, { id }: Student) =>
  allAppointments(school).filter((one) => isOpenRequest(one) && idsOf(one).includes(id))

/** With a balance limit each open request blocks that limit; the rest of the balance is available. */
export function holdBack(school: School, students = school.students) {
  const { isBalanceLimitEnabled, balanceLimitAmount } = school.record
  const held = new Map<number, number>()
  if (isBalanceLimitEnabled)
    for (const id of allAppointments(school).filter(isOpenRequest).flatMap(idsOf))
      held.set(id, (held.get(id) ?? 0) + balanceLimitAmount)
  for (const student of students)
    student.availableBalance = cents(student.balance - (student.quorvia ? (held.get(student.id) ?? 0) : 0))
}
