import { format, isValid, parseISO } from 'date-fns'
import { I18n } from '@/locales/I18n'

/** The pattern for moments of which nobody minds the seconds. */
export const toTheMinute = 'dd.MM.yyyy HH:mm'

/** A moment as the service sends it, in a pattern of date-fns; empty for none or an unreadable one. */
export function dateFormat(value: string | Date | null | undefined, pattern = `${toTheMinute}:ss`): string {
  if (!value) return ''
  const moment = typeof value === 'string' ? parseISO(value) : value
  return isValid(moment) ? format(moment, pattern) : ''
}

/** A number as the interface language writes it: "3,3". A text that is no number stays as it is. */
export function figure(value: string | number, decimals = 0): string {
  const number = Number(value)
  const options = { minimumFractionDigits: decimals, maximumFractionDigits: 2 }
  return value && !Number.isNaN(number) ? number.toLocaleString(I18n.language, options) : String(value)
}

/** The two ends of a long id. */
export function ellipsis(value: string | null | undefined): string {
  return value ? `${value.slice(0, 7)}...${value.slice(-4)}` : '..............'
}

/** "fooBar" as "Foo bar". */
export function camlCaseToSentence(value: unknown): string {
  if (!value) return ''
  const words = String(value)
    .replace(/[A-Z]/g, (letter) => ` ${letter}`)
    .toLowerCase()
    .trim()
  return words.charAt(0).toUpperCase() + words.slice(1)
}

export function capitalize(value: unknown): string {
  return typeof value === 'string' ? value.charAt(0).toUpperCase() + value.slice(1).toLowerCase() : ''
}
