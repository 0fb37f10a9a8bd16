import { enterRecord } from '@/composables/enterRecord'
import { StudentEntity } from '@/entities/StudentEntity'
import { StudentsApi } from '@/services/StudentsApi'

export const enterStudent = enterRecord({
  page: 'students.student',
  list: 'students',
  load: StudentsApi.loadItem,
  store: (student) => StudentEntity.insert(student),
  isClosed: (id) => Boolean(StudentEntity.find(id)?.isDeleted),
})
