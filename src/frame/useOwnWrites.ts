import { useCurrentUser } from '@/composables/useCurrentUser'
import { useEvent } from '@/composables/useEvent'
import { AppointmentEntity, participantId, type Participant } from '@/entities/AppointmentEntity'
import type { Events } from '@/helpers/EventBus'
import { RealtimeClient } from '@/realtime/RealtimeClient'
import { quietly } from '@/services/answers'
import { StudentsApi } from '@/services/StudentsApi'
import { useAuthStore } from '@/stores/auth'
import { useSchoolStore } from '@/stores/school'
import { useMoved } from './useMoved'

/** The writes that touch a student's money or services, by their paths. */
const ofStudents = [
  /^appointments(\/(practices|placeholders|simulators|week-copy|\d+\/drag-n-drop)|$)/,
  // Exams cost something, lessons and who takes part in them don't.
  /^appointments\/theories(\/\d+(\/restore)?)?$/,
  /^students\/\d+(\/(base-payments|buy|pay-for-license|services|set-joker|update-manual-balance)|$)/,
  /^(invoices|terminal\/capture)/,
]
/** Those that cost the school credits, or give some back. */
const ofCredits = [/^students(\/\d+)?$/, /^insights\/assignment/, /^redazidovurez/]

/** How students are named in what is sent and answered, alone or with others. */
interface Naming {
  studentId?: number | null
  studentsIds?: Participant[]
  items?: Naming[]
  created?: Naming[]
  appointmentsIds?: number[]
}

function studentsIn(naming: unknown): number[] {
  if (Array.isArray(naming)) return naming.flatMap(studentsIn)
  if (typeof naming !== 'object' || !naming) return []
  const { studentId, studentsIds, items, created, appointmentsIds = [] } = naming as Naming
  return [
    ...(studentId ? [studentId] : []),
    ...(studentsIds ?? []).map(participantId),
    ...studentsIn([items, created, appointmentsIds.map((id) => AppointmentEntity.find(id))]),
  ]
}

interface Balance {
  id: number
  balance: number
  availableBalance: number
}

/** A payment's answer says what has become of the balance. A student's whole record may be older than what it brings about. */
const saysBalance = (answer: unknown): answer is Omit<Balance, 'id'> =>
  typeof answer === 'object' && answer !== null && 'availableBalance' in answer && !('id' in answer)

/** Students whose balances are asked for together: an address can't name any number of them. */
const atOnce = 200

async function readBalances(ids: number[]): Promise<{ data: Balance[] } | false> {
  const [id] = ids
  if (id && ids.length === 1) {
    const answer = await StudentsApi.practiceRequests(id)
    if (!answer) return false
    const { totalBalance: balance, availableBalance } = answer.data
    return { data: [{ id, balance, availableBalance }] }
  }
  const data: Balance[] = []
  for (let first = 0; first < ids.length; first += atOnce) {
    const answer = await quietly(() => StudentsApi.load({ studentsIds: ids.slice(first, first + atOnce) }))
    if (!answer) return false
    data.push(...(answer.data as Balance[]))
  }
  return { data }
}

/**
 * The service tells everybody of a change but the window that has caused it. So this window asks, and tells its screens in the
 * service's words.
 */
export function useOwnWrites(followSchool: () => void) {
  const auth = useAuthStore()
  const school = useSchoolStore()
  const { currentUser, isSchoolAdministrator } = useCurrentUser()

  function tell({ id: studentId, balance, availableBalance }: Balance) {
    if (auth.actsAsStudent) auth.userUpdate({ balance, availableBalance })
    const change = { studentId, balance, availableBalance }
    RealtimeClient.private(`school-channel.${school.id}`).hear('StudentBalanceUpdated', change)
    RealtimeClient.private(`student.${studentId}`).hear('OneTimeProductBought', {})
  }
  const follow = useMoved(readBalances, (students) => students.forEach(tell))

  useEvent('written', ({ path, sent, answer, studentId }: Events['written']) => {
    if (isSchoolAdministrator.value && ofCredits.some((one) => one.test(path))) followSchool()
    if (!ofStudents.some((one) => one.test(path))) return
    const [, kind, id] = /^(students|appointments)\b.*?\/(\d+)/.exec(path) ?? []
    const named = [
      { studentId: kind === 'students' ? Number(id) : studentId },
      kind === 'appointments' && AppointmentEntity.find(id),
      sent,
      answer,
    ]
    const students = auth.actsAsStudent ? [currentUser.value!.id] : studentsIn(named)
    const [student = 0] = students
    if (saysBalance(answer)) tell({ id: student, ...answer })
    // By the time it comes a colleague may have changed the balance again.
    follow(students)
  })
}
