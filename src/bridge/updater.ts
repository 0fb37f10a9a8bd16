import { settings } from '@/settings'
import { call, type Bundle } from './plugins'

function bytes(base64: string) {
  return Uint8Array.from(atob(base64), (character) => character.charCodeAt(0))
}

/** Whether the build's key has signed the checksum of the bundle's archive. */
async function isSigned({ checksum, signature }: Bundle): Promise<boolean> {
  const key = settings.bundleKey
  if (!key || !signature) return false
  try {
    const algorithm = { name: 'ECDSA', namedCurve: 'P-256', hash: 'SHA-256' }
    const publicKey = await crypto.subtle.importKey('spki', bytes(key), algorithm, false, ['verify'])
    return await crypto.subtle.verify(algorithm, publicKey, bytes(signature), bytes(checksum))
  } catch {
    return false
  }
}

/** New web bundles for the phone app. Only those that this program's makers have signed are passed on. */
export const onBundle = (listener: (bundle: Bundle) => void) =>
  call('LiveUpdate', async (updater) => {
    await updater.addListener('updateAvailable', async ({ bundle }) => {
      if (await isSigned(bundle)) listener(bundle)
      else console.error(`The bundle ${bundle.version} is not signed and will not run`)
    })
    // Without this word the updater takes the running bundle for broken and goes back to the last one.
    await updater.notifyAppReady()
  })

export const runBundle = ({ id }: Bundle) => call('LiveUpdate', (updater) => updater.set({ id }))

export const removeBundleListeners = () => call('LiveUpdate', (updater) => updater.removeAllListeners())
