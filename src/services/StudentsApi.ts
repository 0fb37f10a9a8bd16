import { ApiClient } from './http'
import type { UserRecord } from './UserApi'

/** A student as the service keeps the record of a parent's child. */
export type StudentRecord = Partial<Omit<UserRecord, 'id' | 'type'>> & {
  id: number
  /** The student books and pays online. */
  quorvia?: boolean
}

type Lesson = 'Normals' | 'Overlands' | 'Highways' | 'Nights' | 'Instructions'

/** How far a student is in one licence. "Is" counts lessons, and so does "Should". */
export type StudentProgress = { licenseId: number } & Partial<
  Record<
    | `practice${Lesson | 'RequiredMTLs'}${'Is' | 'Should'}`
    | `practice${Lesson}InMinutes`
    | `theories${'Normals' | 'Specials'}${'Is' | 'Should'}`
    /** Percent. */
    | 'practiceProgress'
    /** Minutes. */
    | 'specialLessonDuration',
    number | null
  >
>

export const StudentsApi = {
  loadItem: (id: number | string) => ApiClient.get<StudentRecord>(`/students/${id}`),
  studentProgress: (studentId: number, params: { licenses: number[]; withFutureAppointments: boolean }) =>
    ApiClient.get<StudentProgress[]>(`students/${studentId}/licenses/progress`, { params }),
}
