import { platform } from '@/bridge/device'
import { call } from '@/bridge/plugins'
import { t } from '@/locales/I18n'

export interface Question {
  /** "Confirm" where the caller has no better one. */
  title?: string
  text: string
  /** What its button does: "Archive", never "OK". */
  action: string
  /** Something will be gone, or refused to somebody. */
  isDestructive?: boolean
  /** What the way out is called, where it doesn't cancel. A notice has none. */
  cancel?: string
  /** From when it is true there is nothing left to ask: the question goes, and its action is done. */
  isSettled?: () => boolean
}

/** The `question` of a submission that deletes something, whatever that is. */
export const deletion = (..._: unknown[]): Question => ({
  text: t('messages.are_your_sure_delete'),
  action: t('btn.delete'),
  isDestructive: true,
})

let ask: ((question: Question) => Promise<boolean>) | undefined

/** Browsers show questions in the program's own dialog, from when it is here until it goes. */
export function askIn(dialog: typeof ask) {
  ask = platform() === 'web' ? dialog : undefined
}

export async function showAlert(title: string, text: string): Promise<void> {
  if (ask) await ask({ title, text, action: t('btn.ok') })
  else await call('Dialog', (dialog) => dialog.alert({ title, message: text }))
}

/** True when the user wants the action. */
export async function showConfirm(question: Question): Promise<boolean> {
  const { title = t('btn.confirm'), text, action, cancel = t('btn.cancel') } = question
  if (ask) return ask({ ...question, title, cancel })
  const options = { title, message: text, okButtonTitle: action, cancelButtonTitle: cancel }
  return (await call('Dialog', (dialog) => dialog.confirm(options))).value
}

/** The entered text, or false when the question was cancelled. */
export async function showPrompt(title: string, message: string): Promise<string | false> {
  const { value, cancelled } = await call('Dialog', (dialog) => dialog.prompt({ title, message }))
  return !cancelled && value
}
