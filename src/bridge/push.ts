import { call } from './plugins'

export interface PushListeners {
  registered(token: string): void
  failed(error: unknown): void
  /** The user tapped a message; it carries this data. */
  tapped(data: Record<string, unknown>): void
}

/** Asks the user when the device has not asked before; true when push messages may come. */
export const requestPushPermission = () =>
  call('PushNotifications', async (push) => {
    let { receive } = await push.checkPermissions()
    if (receive === 'prompt') ({ receive } = await push.requestPermissions())
    return receive === 'granted'
  })

export const registerPush = ({ registered, failed, tapped }: PushListeners) =>
  call('PushNotifications', async (push) => {
    await push.addListener('registration', ({ value }) => registered(value))
    await push.addListener('registrationError', failed)
    await push.addListener('pushNotificationActionPerformed', ({ notification }) =>
      tapped((notification.data ?? {}) as Record<string, unknown>),
    )
    await push.register()
  })

export const unregisterPush = () => call('PushNotifications', (push) => push.unregister())

export const removePushListeners = () => call('PushNotifications', (push) => push.removeAllListeners())
