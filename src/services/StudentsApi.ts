import { ApiClient } from './http'
import type { UserRecord } from './UserApi'

/** A student as the service keeps the record of a parent's child. */
export type StudentRecord = Partial<Omit<UserRecord, 'id' | 'type'>> & {
  id: number
  /** The student books and pays online. */
  quorvia?: boolean
}

export const StudentsApi = {
  loadItem: (id: number | string) => ApiClient.get<StudentRecord>(`/students/${id}`),
}
