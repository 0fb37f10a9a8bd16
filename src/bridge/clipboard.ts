import { call } from './plugins'

export const writeClipboard = (text: string) =>
  call('Clipboard', (clipboard) => clipboard.write({ string: text }))

export const readClipboard = () => call('Clipboard', async (clipboard) => (await clipboard.read()).value)
