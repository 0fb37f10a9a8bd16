import { call } from './plugins'

export { platform } from './plugins'

export const deviceInfo = () => call('Device', (device) => device.getInfo())

/** Names this device for the service, the same at each start. */
export const deviceId = () => call('Device', async (device) => (await device.getId()).identifier)
