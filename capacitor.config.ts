import { createPublicKey } from 'node:crypto'
import type { CapacitorConfig } from '@capacitor/cli'
import type {} from '@capgo/capacitor-updater'
import { loadEnv, runnerImport } from 'vite'

/** The settings of `npm run build`, as the program itself reads them. */
export async function buildSettings() {
  Object.assign(process.env, loadEnv('service', '.', 'VITE_'))
  return (await runnerImport<typeof import('./src/settings')>('./src/settings.ts')).module.settings
}

async function config(): Promise<CapacitorConfig> {
  const { appId, bundleKey, bundleUrl } = await buildSettings()
  return {
    appId,
    appName: 'quorvia',
    webDir: 'dist',
    backgroundColor: '#00435e',
    plugins: {
      // Light signs, for the dark bar above each page
      SystemBars: { style: 'DARK', initialViewportFitValueHint: 'cover' },
      CapacitorUpdater: {
        // The program asks its user before a new bundle runs.
        autoUpdate: 'onlyDownload',
        // Without a key anybody's bundle would run, so the app asks for none. A key that can't be read stops the app.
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
