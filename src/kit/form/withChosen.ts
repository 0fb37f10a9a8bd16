import { t } from '@/locales/I18n'

interface Choice<Value> {
  value: Value
  title: string
}

/** The choices, and what was chosen before it left them: it can still be read, and taken off. */
export function withChosen<Value>(choices: Choice<Value>[], ...chosen: (Value | null)[]): Choice<Value>[] {
  const missing = chosen.filter((value) => value !== null && !choices.some((one) => one.value === value))
  return [...choices, ...missing.map((value) => ({ value: value!, title: t('label.no_longer_offered') }))]
}
