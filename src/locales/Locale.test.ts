/*
 * Checks which language a device starts in, that one not offered is ignored, and which languages
 * are offered.
 */
import { expect, test, vi } from 'vitest'
import { Locale } from './Locale'

test.each([
  ['ro', 'ro'],
  ['it', 'de'],
  [null, 'de'],
])('a device that has kept %s starts in %s', (kept, language) => {
  if (kept) localStorage.setItem('locale', kept)
  Locale.init()
  // init also writes its choice back, so 'it' on the device is replaced by 'de'.
  expect([Locale.getCurrent(), localStorage.getItem('locale')]).toEqual([language, language])
})

test('a language that is not offered changes nothing', () => {
  Locale.set('fr')
  Locale.set('it')
  expect([Locale.getCurrent(), localStorage.getItem('locale')]).toEqual(['fr', 'fr'])
})

test.each([
  ['[{"code":"tr","name":"Türkçe"}]', ['tr']],
  ['[]', ['de', 'en', 'fr', 'ro', 'ru']],
  ['no list', ['de', 'en', 'fr', 'ro', 'ru']],
])('with %s on the device, the languages are %s', async (kept, languages) => {
  localStorage.setItem('supportedLocales', kept)
  // The offered languages are read once, when the module loads, so it has to be imported anew
  // after the storage is filled.
  vi.resetModules()
  expect((await import('./Locale')).Locale.supportedLocales).toEqual(languages)
})
