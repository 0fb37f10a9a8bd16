import type { NavigationGuardReturn, RouteLocationNormalized } from 'vue-router'
import { snackbar } from '@/composables/snackbar'
import { StudentEntity } from '@/entities/StudentEntity'
import { t } from '@/locales/I18n'
import { ServiceError } from '@/services/answers'
import { StudentsApi } from '@/services/StudentsApi'

const profile = 'students.student'

/**
 * The way into a student's pages: the student is loaded before one of them shows, and an archived one has the profile
 * alone.
 */
export async function enterStudent(
  to: RouteLocationNormalized,
  from: RouteLocationNormalized,
): Promise<NavigationGuardReturn> {
  const id = Number(to.params.id)
  const isOpen = from.params.id === to.params.id && from.matched.some(({ name }) => name === profile)
  // Who came by a link from outside has no page to stay on.
  const stay = from.matched.length ? false : { name: 'students' }
  try {
    const answer = isOpen || (await StudentsApi.loadItem(id))
    if (!answer) {
      snackbar.error(t('messages.loading_failed'), 5000)
      return stay
    }
    if (answer !== true) StudentEntity.insert(answer.data)
  } catch (error) {
    if (!(error instanceof ServiceError)) throw error
    if (![403, 404].includes(error.status)) return stay
    if (error.data.message) snackbar.error(error.data.message, 5000)
    return { name: 'students' }
  }
  const isClosed = to.name !== profile && StudentEntity.find(id)?.isDeleted
  return isClosed ? { name: profile, params: { id }, replace: true } : true
}
