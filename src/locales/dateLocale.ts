import { de, enGB, fr, ro, ru, type Locale } from 'date-fns/locale'
import { I18n } from './I18n'

const locales: Record<string, Locale> = { de, en: enGB, fr, ro, ru }

/** What date-fns takes as `locale`. */
export const dateLocale = (): Locale | undefined => locales[I18n.language]

/** What date-fns takes for a day without its year: "24. Dezember", "24 December". */
export const dayAndMonth = (month: 'MMM' | 'MMMM') => `${I18n.language === 'de' ? 'd.' : 'd'} ${month}`
