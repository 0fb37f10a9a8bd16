/*
 * Compares the text catalogues with one another and with the keys that the program's source names.
 * Nested catalogues become flat dotted keys first, and patterns then search the raw source for
 * keys.
 */
import { expect, test } from 'vitest'
import { locales } from '../../local-service/locales'
import type { Catalogue } from './I18n'
import { ownTexts } from './own'

/**
 * { mail: { to: 'To' } } becomes [['mail.to', 'To']].
 */
const texts = (catalogue: Catalogue, prefix = ''): [key: string, text: string][] =>
  Object.entries(catalogue).flatMap(([name, member]) =>
    typeof member === 'string' ? [[prefix + name, member]] : texts(member, `${prefix}${name}.`),
  )

const english = new Map([...texts(locales.en), ...texts(ownTexts.en!)])
/** Pages have names like 'student.documents' too. */
const groups = [
  ...new Set([...english.keys()].filter((key) => key.includes('.')).map((key) => key.split('.')[0])),
].filter((name) => !['calendar', 'insights', 'student'].includes(name!))
/**
 * The files come as plain strings, so they are searched without being run. Tests are left out, as
 * they may name keys like 'no.such_text' on purpose.
 */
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
    // A key like `mail.${kind}` is not known whole: split at '${' it leaves the start 'mail.', and
    // one key that begins so is enough. A literal leaves no rest and must match exactly.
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

test.each([
  ['the service sends', locales],
  ['the program brings', ownTexts],
])('every text that %s is there in all five languages, and names the same values', (_, catalogues) => {
  // Sorted and without repeats, so languages may order or repeat their placeholders differently.
  const values = (text?: string) => [...new Set(text?.match(/\{\w+\}/g))].sort().join()
  const all = new Map(Object.entries(catalogues).map(([language, one]) => [language, new Map(texts(one))]))
  // The keys of all languages together, so a key that a single language has is reported for the
  // others.
  const keys = new Set([...all.values()].flatMap((one) => [...one.keys()]))
  const wrong = [...all].flatMap(([language, one]) =>
    [...keys]
      .filter((key) => !one.has(key) || values(one.get(key)) !== values(english.get(key)))
      .map((key) => `${key} (${language})`),
  )
  // A language that is absent as a whole would not show up in wrong, hence the size.
  expect([all.size, wrong]).toEqual([5, []])
})

test('a new text is one of the program, since no service knows its key', () => {
  const sent = texts(locales.en).map(([key]) => key)
  expect(sent.filter((key) => key in ownTexts.en!)).toEqual([])
  expect(sent).toHaveLength(2131)
})
