import { expect, test } from 'vitest'
import { locales } from '../../local-service/locales'
import type { Catalogue } from './I18n'

const texts = (catalogue: Catalogue, prefix = ''): [key: string, text: string][] =>
  Object.entries(catalogue).flatMap(([name, member]) =>
    typeof member === 'string' ? [[prefix + name, member]] : texts(member, `${prefix}${name}.`),
  )

const english = new Map(texts(locales.en))
/** Pages have names like 'student.documents' too. */
const groups = Object.keys(locales.en).filter(
  (name) => !english.has(name) && !['calendar', 'insights', 'student'].includes(name),
)
const sources = import.meta.glob<string>(['../**/*.{ts,vue}', '!../**/*.test.ts'], {
  query: '?raw',
  import: 'default',
  eager: true,
})

/** What a call asks for, and every literal that begins like a key: menus and routes name theirs long before it is read. */
const asked = [
  /\b(?:t|tCount|hasText)\(\s*['"`]([^'"`]+)['"`]/g,
  new RegExp(`'((?:${groups.join('|')})\\.[\\w.-]+)'`, 'g'),
  new RegExp(`\`((?:${groups.join('|')})\\.[\\w.-]*\\$\\{)`, 'g'),
]

test('every text that the program asks for is in the catalogue', () => {
  const isKnown = (key: string) => {
    const [start = '', ...rest] = key.split('${')
    return rest.length ? [...english.keys()].some((name) => name.startsWith(start)) : english.has(key)
  }
  const missing = Object.entries(sources).flatMap(([file, source]) =>
    asked
      .flatMap((pattern) => [...source.matchAll(pattern)].map(([, key = '']) => key))
      .filter((key) => !isKnown(key))
      .map((key) => `${key} in ${file}`),
  )
  expect(missing).toEqual([])
})

test("the service's catalogues hold no text that English lacks, and German holds them all", () => {
  for (const [language, catalogue] of Object.entries(locales)) {
    const unknown = texts(catalogue).filter(([key]) => !english.has(key))
    expect([language, unknown]).toEqual([language, []])
  }
  const german = new Map(texts(locales.de))
  expect([...english.keys()].filter((key) => !german.has(key))).toEqual([])
})

test('a translation names the values that the English text names', () => {
  const values = (text = '') => [...new Set(text.match(/\{\w+\}/g))].sort().join()
  const wrong = [locales.de, locales.fr, locales.ro, locales.ru]
    .flatMap((catalogue) => texts(catalogue))
    .filter(([key, text]) => values(text) !== values(english.get(key)))
  expect(wrong).toEqual([])
})
