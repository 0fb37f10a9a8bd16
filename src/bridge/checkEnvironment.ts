import axios from 'axios'
import { appInfo, exitApp, openAppStore } from './app'
import { platform } from './device'
import { showConfirm } from '@/helpers/NativeDialogs'
import { chooseEnvironment } from '@/services/hosts'
import { settings } from '@/settings'

interface Environment {
  env: 'prod' | 'dev'
  requiresUpdate: boolean
  criticalUpdate: boolean
}

/** Asks, in an installed app, which service it belongs to and whether the app itself is too old. */
export async function checkEnvironment() {
  try {
    const { id, version } = await appInfo()
    // A request of its own: this server learns neither token nor language.
    const { data } = await axios.post<Environment>(
      `${settings.updateServer}/api/apps/${id}/environment`,
      { appId: id, version, platform: platform() },
      // The app's first picture stays meanwhile.
      { timeout: 5000 },
    )
    chooseEnvironment(data.env)
    if (data.env === 'prod' && data.requiresUpdate) await offerUpdate(data.criticalUpdate)
  } catch (error) {
    console.error(error)
    chooseEnvironment('prod')
  }
}

async function offerUpdate(isCritical: boolean) {
  const question = isCritical
    ? {
        title: 'Update erforderlich',
        text: 'Eine weitere Nutzung der App ist bis zur Installation des erforderlichen Updates nicht möglich.',
      }
    : {
        title: 'Update verfügbar',
        text: 'Ein neues Update ist verfügbar und es wird empfohlen, es zu installieren.',
      }
  const isWanted = await showConfirm({ ...question, action: 'Update', cancel: 'Später' })
  try {
    if (isWanted) await openAppStore()
  } finally {
    if (isCritical) {
      if (platform() === 'android') await exitApp()
      else location.assign('/update-required.html')
    }
  }
}
