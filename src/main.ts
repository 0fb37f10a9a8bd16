/*
 * Starts the program: sets up stores, session and window listeners, settles the environment, then
 * loads the texts and mounts the app.
 */
import { createPinia } from 'pinia'
import { createApp } from 'vue'
import App from './App.vue'
import { platform } from './bridge/device'
import { startPushProject } from './bridge/pushProject'
import { holdsChanges } from './composables/work'
import { loadCatalogues } from './locales/loadCatalogues'
import { RealtimeClient } from './realtime/RealtimeClient'
import { fetchPage, Router } from './router'
import { chooseEnvironment } from './services/hosts'
import { useAuthStore } from './stores/auth'
import { resettable } from './stores/reset'
import { followOtherWindows, provideSession } from './stores/session'
import { UiTheme } from './theme'

async function startup() {
  const app = createApp(App)
  const pinia = createPinia().use(resettable)
  app.use(pinia).use(UiTheme)

  provideSession()
  // Browsers send storage events to the other windows of an origin, not to the one that wrote.
  window.addEventListener('storage', followOtherWindows(holdsChanges))
  // preventDefault makes the browser ask before it leaves the page.
  window.addEventListener('beforeunload', (event) => holdsChanges() && event.preventDefault())
  // Not awaited, so the start goes on meanwhile and a failure is only logged.
  startPushProject().catch(console.error)
  if (platform() === 'web') chooseEnvironment('prod')
  else {
    const { checkEnvironment } = await import('./bridge/checkEnvironment')
    await checkEnvironment()
  }
  if (useAuthStore().authToken) RealtimeClient.connect()
  fetchPage(location.pathname)
  // A failed request for the texts is caught in there and the built-in English is loaded, so the
  // app still mounts.
  await loadCatalogues()

  // The first navigation asks for the user; it may only start when the texts are here.
  app.use(Router).mount('#app')
}

void startup()
