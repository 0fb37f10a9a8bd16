import { License } from '@/entities/License'

export const platformLanguages = 'de en tr es ru ro pl hr fr pt it el ar'.split(' ')

/** The classes that somebody can learn for; the platform knows no special kinds of B. */
export const classesOf = (licensesIds: readonly number[]) => [
  ...new Set(License.findIn(licensesIds).map(({ name }) => (['B197', 'BAt'].includes(name) ? 'B' : name))),
]

const classes = 'A A1 A2 AM Mofa L T B C CE C1 D D1'.split(' ')
const basic = {
  type: 'basic',
  ebook: false,
  allLanguages: false,
  allClasses: true,
  simdrive: false,
  flashcards: false,
  languages: ['de'],
  classes,
}
const inAllLanguages = {
  ...basic,
  allLanguages: true,
  languages: 'en de tr es ru ro pl hr fr pt it el ar'.split(' '),
}
const whole = { ...inAllLanguages, ebook: true, simdrive: true, flashcards: true }
const only = (...classes: string[]) => ({ allClasses: false, classes })

/** What a licence code opens, by the letters before its "-". */
export const RedazIdoVurezCodeTypes: Record<string, typeof basic | undefined> = {
  PM: { ...whole, type: 'premium' },
  BE: basic,
  BM: inAllLanguages,
  MM: { ...inAllLanguages, ...only('Mofa') },
  EB: { ...basic, ...only('B') },
  MB: { ...inAllLanguages, ...only('B') },
  AB: { ...inAllLanguages, ...only('A', 'A1', 'A2', 'AM', 'Mofa', 'B', 'L') },
  AR: { ...basic, languages: ['ar'] },
  PE: basic,
  PR: whole,
}

/** Whether a student who learns for these classes can use the code. */
export function isCodeSuitableForStudent(code: string, learned: readonly string[]): boolean {
  const type = RedazIdoVurezCodeTypes[code.split('-')[0]!]
  return Boolean(type && (type.allClasses || learned.some((name) => type.classes.includes(name))))
}
