/*
 * Installs small catalogues in the shared I18n object and checks how texts are chosen, split into
 * plural forms and filled.
 */
import { afterEach, expect, test } from 'vitest'
import { I18n, hasText, t, tCount } from './I18n'

afterEach(() => {
  I18n.install('ru', null)
  I18n.install('ro', null)
  I18n.language = 'de'
})

// The forms are zero, one, few and many. 21 ends in 1 and takes the second, 122 takes the third,
// while 111 and 112 count as teens and take the fourth.
test.each([
  [0, '0 минут'],
  [1, '1 минута'],
  [2, '2 минуты'],
  [5, '5 минут'],
  [11, '11 минут'],
  [21, '21 минута'],
  [111, '111 минут'],
  [112, '112 минут'],
  [122, '122 минуты'],
])('%i Russian minutes', (count, text) => {
  I18n.language = 'ru'
  I18n.install('ru', { min: '{n} минут | {n} минута | {n} минуты | {n} минут' })
  expect(tCount('min', count)).toBe(text)
})

test.each([
  [0, '0 zile'],
  [1, '1 zi'],
  [19, '19 zile'],
  [20, '20 de zile'],
  [100, '100 de zile'],
  [101, '101 zile'],
  [119, '119 zile'],
  [120, '120 de zile'],
])('%i Romanian days', (count, text) => {
  I18n.language = 'ro'
  I18n.install('ro', { day: '{n} zile | {n} zi | {n} zile | {n} de zile' })
  expect(tCount('day', count)).toBe(text)
})

// This needs the fallback catalogue to be installed: until then a lookup gives an empty text and
// starts loading it.
test('a text that the language lacks comes from English, with the plural rules of English', () => {
  I18n.language = 'ru'
  expect(tCount('minutes', 1)).toBe('minute')
  expect(tCount('minutes', 5)).toBe('minutes')
  expect(hasText('minutes')).toBe(false)
  expect(t('no.such_text')).toBe('no.such_text')
})

test('a missing form takes the last one', () => {
  I18n.language = 'ru'
  I18n.install('ru', { days: 'дней | день' })
  // With fewer than four forms 3 asks for index 2, which two forms do not have.
  expect(tCount('days', 3)).toBe('день')
})

test('only a text with a count is split, and values fill what names them', () => {
  I18n.language = 'ru'
  I18n.install('ru', { mail: { to: 'To {name} | a@b.de {other}' } })
  // Filling is a single pass: the {other} inside the value stays, while the text's own {other} has
  // no value and vanishes.
  expect(t('mail.to', { name: 'Ada {other}' })).toBe('To Ada {other} | a@b.de ')
})
