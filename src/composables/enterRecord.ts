import type { NavigationGuardReturn, RouteLocationNormalized } from 'vue-router'
import { t } from '@/locales/I18n'
import { ServiceError, type Answer } from '@/services/answers'
import { snackbar } from './snackbar'

/**
 * The way into the pages about one record: it is loaded before the first of them shows, and not again between them. Who may
 * not see it, or finds it gone, gets to the list.
 */
export function enterRecord<T>({
  page,
  list,
  load,
  store,
  isClosed,
}: {
  /** The names of the record's own route, which holds those of its other pages, and of the list. */
  page: string
  list: string
  load: (id: number) => Promise<Answer<T> | false>
  store: (record: T) => unknown
  /** An archived record has its own page alone. */
  isClosed?: (id: number) => boolean
}) {
  return async (
    to: RouteLocationNormalized,
    from: RouteLocationNormalized,
  ): Promise<NavigationGuardReturn> => {
    const id = Number(to.params.id)
    // The back button has changed the address already: it would lead to this page, and on from it, again and again.
    const replace = location.pathname === to.path
    const way = () => (to.name !== page && isClosed?.(id) ? { name: page, params: { id }, replace } : true)
    if (from.params.id === to.params.id && from.matched.some(({ name }) => name === page)) return way()
    // Whoever came by a link from outside has no page to stay on.
    const stay = from.matched.length ? false : { name: list }
    try {
      const answer = await load(id)
      if (!answer) {
        snackbar.error(t('messages.loading_failed'), 5000)
        return stay
      }
      store(answer.data)
      return way()
    } catch (error) {
      if (!(error instanceof ServiceError)) throw error
      if (![403, 404].includes(error.status)) {
        if (!error.isTold) snackbar.error(t('messages.loading_failed'), 5000)
        return stay
      }
      if (error.data.message) snackbar.error(error.data.message, 5000)
      return { name: list, replace }
    }
  }
}
