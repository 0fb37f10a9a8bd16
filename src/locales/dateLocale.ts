import { de, enGB, ro, ru, type Locale } from 'date-fns/locale'
import { I18n } from './I18n'

const locales: Record<string, Locale> = { de, en: enGB, ro, ru }

/** What date-fns takes as `locale`: undefined (its own English) where it has none for the language. */
export const dateLocale = (): Locale | undefined => locales[I18n.language]
