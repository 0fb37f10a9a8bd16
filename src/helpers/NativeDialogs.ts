import { call } from '@/bridge/plugins'

/** Questions and notices in the device's own dialogs; in a browser, the browser's. */
export function showAlert(title: string, message: string): Promise<void> {
  return call('Dialog', (dialog) => dialog.alert({ title, message }))
}

export async function showConfirm(
  title: string,
  message: string,
  action?: () => unknown,
  okButtonTitle?: string,
  cancelButtonTitle?: string,
): Promise<boolean> {
  const options = { title, message, okButtonTitle, cancelButtonTitle }
  const { value } = await call('Dialog', (dialog) => dialog.confirm(options))
  if (value) action?.()
  return value
}

/** The entered text, or false when the question was cancelled. */
export async function showPrompt(title: string, message: string): Promise<string | false> {
  const { value, cancelled } = await call('Dialog', (dialog) => dialog.prompt({ title, message }))
  return !cancelled && value
}
