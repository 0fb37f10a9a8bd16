import { useCurrentUser } from '@/composables/useCurrentUser'
import { useEvent } from '@/composables/useEvent'
import { AppointmentEntity, participantId, type Participant } from '@/entities/AppointmentEntity'
import { EventBus, type Events } from '@/helpers/EventBus'
import { RealtimeClient } from '@/realtime/RealtimeClient'
import { unanswered } from '@/services/answers'
import { SchoolApi } from '@/services/SchoolApi'
import { StudentsApi } from '@/services/StudentsApi'
import { useAuthStore } from '@/stores/auth'
import { useSchoolStore } from '@/stores/school'

/** The writes that touch a student's money or services, by their paths. */
const ofStudents = [
  /^appointments(\/(practices|placeholders|simulators|week-copy|\d+\/drag-n-drop)|$)/,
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

/**
 * The service tells everybody of a change but the window that has caused it. What its answers don't say, this window asks for,
 * and tells its screens in the service's words.
 */
export function useOwnWrites() {
  const auth = useAuthStore()
  const school = useSchoolStore()
  const { currentUser, isSchoolAdministrator } = useCurrentUser()

  async function followStudent(studentId: number) {
    const answer = await StudentsApi.practiceRequests(studentId).catch(unanswered)
    if (!answer) return EventBus.emit('news-missed')
    const { totalBalance: balance, availableBalance } = answer.data
    const change = { studentId, balance, availableBalance }
    if (auth.actsAsStudent) auth.userUpdate({ balance, availableBalance })
    RealtimeClient.private(`school-channel.${school.id}`).hear('StudentBalanceUpdated', change)
    RealtimeClient.private(`student.${studentId}`).hear('OneTimeProductBought', {})
  }

  async function followCredits() {
    const answer = await SchoolApi.load().catch(unanswered)
    if (!answer) return EventBus.emit('news-missed')
    const { credits } = answer.data
    const change = credits - school.credits
    if (change)
      RealtimeClient.private(`school-private-channel.${school.id}`).hear('SchoolCreditsBalanceUpdated', {
        credits,
        change,
      })
  }

  useEvent('written', ({ path, sent, answer, studentId }: Events['written']) => {
    if (isSchoolAdministrator.value && ofCredits.some((one) => one.test(path))) void followCredits()
    if (!ofStudents.some((one) => one.test(path))) return
    const [, kind, id] = /^(students|appointments)\b.*?\/(\d+)/.exec(path) ?? []
    const named = [
      { studentId: kind === 'students' ? Number(id) : studentId },
      kind === 'appointments' && AppointmentEntity.find(id),
      sent,
      answer,
    ]
    const students = auth.actsAsStudent ? [currentUser.value!.id] : new Set(studentsIn(named))
    for (const student of students) void followStudent(student)
  })
}
