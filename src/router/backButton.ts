import type { Router } from 'vue-router'
import { leaveApp, onBackButton } from '@/bridge/app'
import { goBack } from '@/composables/work'

const firstPages = ['dashboard', 'login']

/** Android's back button closes what lies on top or goes back a page, and on the first one leaves the app. */
export const followBackButton = (router: Router) =>
  onBackButton(async ({ canGoBack }) => {
    if (canGoBack && !firstPages.includes(String(router.currentRoute.value.name))) history.back()
    else if (await goBack(false)) await leaveApp()
  })
