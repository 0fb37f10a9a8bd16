import { expect, test } from 'vitest'
import { finder, searchable } from './search'

test.each([
  ['yilmaz', 'Hannah Yılmaz', true],
  ['Irmak', 'İrmak Şahin', true],
  ['kruger', 'Ivan Krüger', true],
  ['krueger', 'Ivan Krüger', true],
  ['Krüger', 'Ivan Krüger', true],
  ['strasse lodz', 'Łódź, Große Straße 3', true],
  ['sorensen', 'Ida Sørensen', true],
  ['meier emil ', 'Emil Meier', true],
  ['emil meyer', 'Emil Meier', false],
  ['', 'Emil Meier', true],
])('"%s" finds %s: %s', (typed, name, isFound) => {
  expect(finder(typed)(searchable(name))).toBe(isFound)
})
