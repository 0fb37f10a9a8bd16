import type { NavigationGuardReturn, RouteLocationNormalized } from 'vue-router'
import { enterRecord } from '@/composables/enterRecord'
import { StudentEntity } from '@/entities/StudentEntity'
import { StudentsApi } from '@/services/StudentsApi'

const profile = 'students.student'

const enter = enterRecord({
  page: profile,
  list: 'students',
  load: StudentsApi.loadItem,
  store: (student) => StudentEntity.insert(student),
})

/** The way into a student's pages; an archived one has the profile alone. */
export async function enterStudent(
  to: RouteLocationNormalized,
  from: RouteLocationNormalized,
): Promise<NavigationGuardReturn> {
  const way = await enter(to, from)
  if (way !== true) return way
  const id = Number(to.params.id)
  const isClosed = to.name !== profile && StudentEntity.find(id)?.isDeleted
  return isClosed ? { name: profile, params: { id }, replace: true } : true
}
