import { expect, test } from 'vitest'
import { locales } from '../../local-service/locales'
import type { Catalogue } from './I18n'

const texts = (catalogue: Catalogue, prefix = ''): [key: string, text: string][] =>
  Object.entries(catalogue).flatMap(([name, member]) =>
    typeof member === 'string' ? [[prefix + name, member]] : texts(member, `${prefix}${name}.`),
  )

const english = new Map(texts(locales.en))
const sources = import.meta.glob<string>(['../**/*.{ts,vue}', '!../**/*.test.ts'], {
  query: '?raw',
  import: 'default',
  eager: true,
})

test('every text that the program asks for is in the catalogue', () => {
  const asked =
    /\b(?:t|tCount|hasText)\(\s*['"`]([^'"`$]+)['"`]|'((?:btn|form|label|messages|route)\.[\w.-]+)'/g
  const missing = Object.entries(sources).flatMap(([file, source]) =>
    [...source.matchAll(asked)]
      .map(([, call, name]) => call ?? name)
      .filter((key) => !english.has(key))
      .map((key) => `${key} in ${file}`),
  )
  expect(missing).toEqual([])
})

test("the service's catalogues hold no text that English lacks, and German holds them all", () => {
  for (const [language, catalogue] of Object.entries(locales)) {
    const unknown = texts(catalogue as Catalogue).filter(([key]) => !english.has(key))
    expect([language, unknown]).toEqual([language, []])
  }
  const german = new Map(texts(locales.de))
  expect([...english.keys()].filter((key) => !german.has(key))).toEqual([])
})

test('a translation names the values that the English text names', () => {
  const values = (text = '') => [...new Set(text.match(/\{\w+\}/g))].sort().join()
  const wrong = [locales.de, locales.fr, locales.ro, locales.ru]
    .flatMap((catalogue) => texts(catalogue as Catalogue))
    .filter(([key, text]) => values(text) !== values(english.get(key)))
  expect(wrong).toEqual([])
})
