import { call } from './plugins'

/** The text of a QR code that the user holds before the camera. */
export const scanCode = () => call('CodeScanner', async (scanner) => (await scanner.scan()).text)
