import { createPublicKey } from 'node:crypto'
import { existsSync } from 'node:fs'
import type { CapacitorConfig } from '@capacitor/cli'
import type {} from '@capgo/capacitor-updater'
import { dependencies } from './package.json'
import { phoneSettings } from './scripts/settings.ts'

const hasPushProject = existsSync('android/app/google-services.json')

async function config(): Promise<CapacitorConfig> {
  const { appId, bundleKey, bundleUrl } = await phoneSettings()
  return {
    appId,
    appName: 'quorvia',
    webDir: 'dist',
    backgroundColor: '#00435e',
    android: {
      // Without its project's file the push plugin would end the app when it is asked to register.
      includePlugins: Object.keys(dependencies).filter(
        (name) => hasPushProject || name !== '@capacitor/push-notifications',
      ),
    },
    plugins: {
      // Light signs, for the dark bar above each page
      SystemBars: { style: 'DARK', initialViewportFitValueHint: 'cover' },
      CapacitorUpdater: {
        // The program asks its user before a new bundle runs.
        autoUpdate: 'onlyDownload',
        // Without a key anybody's bundle would run, so the app asks for none.
        updateUrl: bundleKey && bundleUrl,
        publicKey:
          bundleKey && createPublicKey(bundleKey).export({ type: 'pkcs1', format: 'pem' }).toString(),
        // Left out, these are addresses of the plugin's makers.
        channelUrl: '',
        statsUrl: '',
        // At its first start a bundle may wait for the network, and for the answer to a question.
        appReadyTimeout: 60_000,
      },
    },
  }
}

export default config()
