/*
 * Follows an almost empty form from its defaults to the entries that are sent; the colour has a
 * default.
 */
import { expect, test } from 'vitest'
import { vehicleForm, vehicleValues } from './vehicleValues'

test('a new vehicle is sent with a mileage of 0, and without the figures that are empty', () => {
  const values = { ...vehicleValues(undefined, []), initialMileage: 0 }
  expect([...vehicleForm(values)]).toEqual([
    ['color', '#ff0000'],
    ['initialMileage', '0'],
  ])
})
