import { watchEffect } from 'vue'
import { createRouter, createWebHistory, type RouteLocation } from 'vue-router'
import { parseQuery, stringifyQuery } from '@/helpers/query'
import { platform } from '@/bridge/device'
import { goBack, mayDiscard } from '@/composables/work'
import { t } from '@/locales/I18n'
import { useAuthStore } from '@/stores/auth'
import { useMainStore } from '@/stores/main'
import { redirectFor } from './guards'
import { loadSession } from './load'
import './meta'
import { openLostPages } from './lostScripts'
import { Routes } from './routes'

export const Router = createRouter({
  history: createWebHistory(),
  routes: Routes,
  parseQuery,
  stringifyQuery,
})

/** Fetches a page's code ahead, while the user or the service is still busy with something else. */
export function fetchPage(address: string) {
  for (const { components } of Router.resolve(address).matched)
    for (const load of Object.values(components ?? {}))
      if (typeof load === 'function') void (load as () => Promise<unknown>)().catch(() => {})
}

/** Only the browser's own buttons change the address before the page. */
const isInAddress = ({ fullPath }: RouteLocation) =>
  Router.resolve(fullPath).href === location.pathname + location.search + location.hash

Router.beforeEach((to, from) => {
  // Whoever chooses a child opens the same page anew.
  const isBack = to.fullPath !== from.fullPath && isInAddress(to)
  if (!from.name) return true
  if (isBack) return goBack()
  // Where a session has ended nothing can be saved any more.
  const isOver = !from.meta.access && !useAuthStore().authToken
  return to.path === from.path || isOver || mayDiscard('page')
})

Router.beforeEach(async (to, from) => {
  if (to.meta.beginsSession) return true
  const loaded = await loadSession(!from.name)
  if (loaded === true) useMainStore().showNotificationMenu = false
  const instead = loaded === true ? redirectFor(to, from) : loaded
  // Back from there would lead to this page, and at once there again.
  if (instead && isInAddress(to.redirectedFrom ?? to)) return { path: instead, replace: true }
  return instead ?? true
})

watchEffect(() => {
  const { pageName } = Router.currentRoute.value.meta
  document.title = pageName ? `${t(pageName)} - quorvia` : 'quorvia'
})

openLostPages(Router)
if (platform() !== 'web') {
  void import('./deepLinks').then(({ openDeepLinks }) => openDeepLinks(Router))
  void import('./backButton').then(({ followBackButton }) => followBackButton(Router))
}
