import type { Answer } from '@/services/answers'
import { StudentsApi, type StudentRecord } from '@/services/StudentsApi'

/** Addresses have a length that servers refuse to exceed. */
const idsInOneAddress = 100

/** The records of these students, however many they are. */
export async function loadStudents(ids: readonly number[]): Promise<Answer<StudentRecord[]> | false> {
  const parts = Array.from({ length: Math.ceil(ids.length / idsInOneAddress) }, (_, index) =>
    ids.slice(index * idsInOneAddress, (index + 1) * idsInOneAddress),
  )
  const answers = await Promise.all(parts.map((studentsIds) => StudentsApi.load({ studentsIds })))
  const answered = answers.filter((answer) => answer !== false)
  // Some of them would look like all.
  if (!answered[0] || answered.length < answers.length) return false
  return { ...answered[0], data: answered.flatMap(({ data }) => data) }
}
