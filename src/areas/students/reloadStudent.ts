import { StudentEntity } from '@/entities/StudentEntity'
import { StudentsApi } from '@/services/StudentsApi'

/** The stored row shows what the service knows of the student by now. */
export async function reloadStudent(id: number) {
  const answer = await StudentsApi.loadItem(id)
  if (answer) StudentEntity.update(id, answer.data)
}
