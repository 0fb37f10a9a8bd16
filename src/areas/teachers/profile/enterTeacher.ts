import type { NavigationGuardReturn, RouteLocationNormalized } from 'vue-router'
import { enterRecord } from '@/composables/enterRecord'
import { TeacherEntity } from '@/entities/TeacherEntity'
import { TeachersApi } from '@/services/TeachersApi'
import { useAuthStore } from '@/stores/auth'

const enter = enterRecord({
  page: 'teachers.teacher',
  list: 'teachers',
  load: TeachersApi.loadItem,
  store: (teacher) => TeacherEntity.insert(teacher),
})

/** The way into an instructor's pages. Instructors are reference data, so most are here already. */
export async function enterTeacher(
  to: RouteLocationNormalized,
  from: RouteLocationNormalized,
): Promise<NavigationGuardReturn> {
  const user = useAuthStore().authUser
  // Their own working time leads instructors into these pages, but not into those of others.
  if (user?.type === 'teacher' && user.id !== Number(to.params.id)) return { name: 'dashboard' }
  return TeacherEntity.find(to.params.id as string) ? true : enter(to, from)
}
