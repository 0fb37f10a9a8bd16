import { call, platform } from './plugins'

/** Why no code was read, as the `code` of the error. */
export const scanErrors = { closed: 'OS-PLUG-BARC-0006', refused: 'OS-PLUG-BARC-0007' }

/** The kind of code as the plugin numbers it. */
const qrCode = 0

/** The text of a QR code that the user holds before the phone's camera. Other devices ask for the text itself. */
export async function scanCode(): Promise<string> {
  if (['ios', 'android'].includes(platform()))
    return call(
      'CapacitorBarcodeScanner',
      async (scanner) => (await scanner.scanBarcode({ hint: qrCode })).ScanResult,
    )
  const { value, cancelled } = await call('Dialog', (dialog) => dialog.prompt({ message: 'QR-Code' }))
  if (cancelled) throw Object.assign(new Error('No code was entered'), { code: scanErrors.closed })
  return value
}
