import { settings } from '@/settings'
import { loadScript } from './script'

interface PushSdk {
  initializeApp(project: object): { analytics(): unknown }
}

const sdk = 'https://www.gstatic.com/firebasejs/13.5.1'

/** Starts the web SDK of the push project, where the build names one. Messages on phones do without it. */
export async function startPushProject() {
  const { pushProject } = settings
  if (!pushProject) return
  await loadScript(`${sdk}/firebase-app-compat.js`)
  await loadScript(`${sdk}/firebase-analytics-compat.js`)
  const { firebase } = window as unknown as { firebase: PushSdk }
  firebase.initializeApp(JSON.parse(pushProject)).analytics()
}
