import { storage } from '@/helpers/storage'
import { I18n } from './I18n'

export interface Language {
  code: string
  name: string
}

export const DefaultLocales: readonly Language[] = [
  { code: 'de', name: 'Deutsch' },
  { code: 'en', name: 'English' },
  { code: 'fr', name: 'Français' },
  { code: 'ro', name: 'Română' },
  { code: 'ru', name: 'Русский' },
]

const isLanguage = (entry: unknown): entry is Language =>
  typeof entry === 'object' && entry !== null && 'code' in entry && 'name' in entry
const storedLocales = storage.list('supportedLocales', isLanguage)

/** The languages that the program offers. */
export const SupportedLocales = storedLocales.length ? storedLocales : DefaultLocales

function isSupported(code: string) {
  return SupportedLocales.some((language) => language.code === code)
}

/** The interface language: kept on the device, German until the user has one. */
export const Locale = {
  supportedLocales: SupportedLocales.map((language) => language.code),

  get savedLocale(): string {
    const saved = storage.get('locale')
    return saved && isSupported(saved) ? saved : 'de'
  },

  /** Makes the saved language current. */
  init() {
    Locale.set(Locale.savedLocale)
  },

  /** Switches texts, dates and the widget kit's own words; a language that is not offered changes nothing. */
  set(code: string) {
    if (!isSupported(code)) return
    storage.set('locale', code)
    I18n.language = code
  },

  getCurrent(): string {
    return I18n.language
  },
}
