import type { BundleInfo } from '@capgo/capacitor-updater'
import { call } from './plugins'

/** New web bundles for the phone app, downloaded and checked against the makers' key. */
export const onBundle = (listener: (bundle: BundleInfo) => void) =>
  call('CapacitorUpdater', async (updater) => {
    await updater.addListener('updateAvailable', ({ bundle }) => listener(bundle))
    // Without this word the updater takes the running bundle for broken and goes back to the last one.
    await updater.notifyAppReady()
    // What it said before anybody listened is lost on Android.
    await updater.triggerUpdateCheck()
  })

export const runBundle = ({ id }: BundleInfo) => call('CapacitorUpdater', (updater) => updater.set({ id }))

export const removeBundleListeners = () => call('CapacitorUpdater', (updater) => updater.removeAllListeners())
