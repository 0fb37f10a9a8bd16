/*
 * Checks the country names of five languages and the options made from them: complete, sorted by
 * name, with the code as value.
 */
import { expect, test } from 'vitest'
import { CountryNames, countryOptions } from './CountryNames'

test.each([
  ['en', 'Germany', 'Ivory Coast', 'Ascension Island', 'United Kingdom', 'Moldova'],
  ['de', 'Deutschland', 'Elfenbeinküste', 'Ascension', 'Vereinigtes Königreich', 'Republik Moldau'],
  ['fr', 'Allemagne', "Côte d'Ivoire", "Île de l'Ascension", 'Royaume-Uni', 'Moldavie'],
  ['ro', 'Germania', 'Coasta de Fildeș', 'Insula Ascensiunii', 'Regatul Unit', 'Republica Moldova'],
  ['ru', 'Германия', "Кот-д'Ивуар", 'Остров Вознесения', 'Великобритания', 'Молдова'],
])('countries in the language %s', (language, ...names) => {
  const all = CountryNames(language)
  // The codes follow the order of the table's columns behind the language.
  expect(['DE', 'CI', 'AC', 'GB', 'MD'].map((code) => all[code])).toEqual(names)
  expect(Object.keys(all)).toHaveLength(254)
  expect(Object.entries(all).filter(([code, name]) => code === name)).toEqual([])
})

test('a field offers the countries in the order of their names and keeps the code', () => {
  const french = countryOptions('fr').map(({ title }) => title)
  expect(french.indexOf('Allemagne')).toBeLessThan(french.indexOf('Autriche'))
  // A plain comparison of characters would put É behind F, so this pair shows that the sorting
  // knows the language.
  expect(french.indexOf('États-Unis')).toBeLessThan(french.indexOf('Finlande'))
  // ownNames has no Turkish entry, so German titles serve.
  expect(countryOptions('tr')).toContainEqual({ title: 'Deutschland', value: 'DE' })
})
