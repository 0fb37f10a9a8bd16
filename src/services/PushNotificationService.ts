import { appInfo } from '@/bridge/app'
import { deviceId, deviceInfo, platform } from '@/bridge/device'
import { registerPush, removePushListeners, requestPushPermission, unregisterPush } from '@/bridge/push'
import { UserDeviceApi } from './UserDeviceApi'

async function register(fcmToken: string) {
  const [info, uuid, { version, build }] = await Promise.all([deviceInfo(), deviceId(), appInfo()])
  await UserDeviceApi.set({ ...info, uuid, fcmToken, appVersion: version, appBuild: build })
}

/** Push messages of the signed-in user on this phone; browsers get none. */
export const PushNotificationService = {
  async initPush(tapped: (data: Record<string, unknown>) => void) {
    if (platform() === 'web') return
    if (!(await requestPushPermission())) throw new Error('User denied permissions!')
    await registerPush({
      registered: (token) => void register(token).catch(console.error),
      failed: (error) => console.error(`Error on registration: ${JSON.stringify(error)}`),
      tapped,
    })
  },

  /** A phone that is signed out must stay silent, whatever the service answers. */
  async removeDeviceToken() {
    try {
      await UserDeviceApi.delete(await deviceId())
    } finally {
      if (platform() !== 'web') await unregisterPush()
    }
  },

  async removeListeners() {
    if (platform() !== 'web') await removePushListeners()
  },
}
