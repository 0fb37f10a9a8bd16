/*
 * Checks in a browser the country names of five languages, their order in a field's list and the
 * code behind a choice. Names that ownNames does not state come from the browser's Intl data.
 */
import { expect, test } from 'vitest'
import { CountryNames, countryOptions } from './CountryNames'

test.each([
  ['en', 'Germany', 'Ivory Coast', 'Ascension Island', 'United Kingdom', 'Moldova', 'Palestine'],
  [
    'de',
    'Deutschland',
    'Elfenbeinküste',
    'Ascension',
    'Vereinigtes Königreich',
    'Republik Moldau',
    'Palästina',
  ],
  [
    'fr',
    'Allemagne',
    "Côte d'Ivoire",
    "Île de l'Ascension",
    'Royaume-Uni',
    'Moldavie',
    'Territoire palestinien',
  ],
  [
    'ro',
    'Germania',
    'Coasta de Fildeș',
    'Insula Ascensiunii',
    'Regatul Unit',
    'Republica Moldova',
    'Teritoriul Palestinian',
  ],
  [
    'ru',
    'Германия',
    "Кот-д'Ивуар",
    'Остров Вознесения',
    'Великобритания',
    'Молдова',
    'Палестинские территории',
  ],
])('countries in the language %s', (language, ...names) => {
  const all = CountryNames(language)
  expect(['DE', 'CI', 'AC', 'GB', 'MD', 'PS'].map((code) => all[code])).toEqual(names)
  expect(Object.keys(all)).toHaveLength(254)
  // Intl.DisplayNames answers an unknown region with its code, so an equal pair marks a missing
  // name.
  expect(Object.entries(all).filter(([code, name]) => code === name)).toEqual([])
})

// Turkish has no names of its own and gets the German ones in German order, where Ä sorts like A:
// Ägypten stands before Albanien.
test.each([
  ['fr', 'Allemagne', 'Autriche'],
  ['fr', 'États-Unis', 'Finlande'],
  ['de', 'Österreich', 'Pakistan'],
  // Romanian has Ț as a letter of its own, behind T.
  ['ro', 'Turcia', 'Țările de Jos'],
  ['tr', 'Ägypten', 'Albanien'],
])('in the list for %s, %s stands before %s', (language, first, second) => {
  const names = countryOptions(language).map(({ title }) => title)
  // indexOf gives -1 for a missing name, which would pass as standing first, so both must be
  // there.
  expect(names).toEqual(expect.arrayContaining([first, second]))
  expect(names.indexOf(first)).toBeLessThan(names.indexOf(second))
})

test('a choice keeps the code', () => {
  expect(countryOptions('fr')).toContainEqual({ title: 'Allemagne', value: 'DE' })
})
