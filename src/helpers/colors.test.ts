/*
 * Checks text contrast, lightening and tinting with colours on both sides of each limit, and with
 * text that is no colour.
 */
import { expect, it } from 'vitest'
import { invertColor, lighten, tint } from './colors'

// #757575 and #767676 lie on either side of the switch; what cannot be read counts as black.
it.each([
  ['#FFFFFF', '#000000'],
  ['#FFF', '#000000'],
  ['#000000', '#FFFFFF'],
  // Light green, in which white has a contrast of 1.9.
  ['#76ab26', '#000000'],
  ['#757575', '#FFFFFF'],
  ['#767676', '#000000'],
  ['', '#FFFFFF'],
  [null, '#FFFFFF'],
  ['#12345', '#FFFFFF'],
  ['red', '#FFFFFF'],
])('on %s the text is %s', (background, text) => {
  expect(invertColor(background)).toBe(text)
})

// #c5e1a5 would pass full lightness and is capped at white.
it.each([
  ['#bf4040', '#dfa0a0'],
  ['#808080', '#c0c0c0'],
  ['#c5e1a5', '#ffffff'],
  ['#000000', '#000000'],
  ['nothing', 'nothing'],
])('%s half as light again is %s', (color, lighter) => {
  expect(lighten(color, 1.5)).toBe(lighter)
})

it('a tint is what shows through over white', () => {
  expect([tint('#1565c0', 0.6), tint('nothing', 0.6)]).toEqual(['#73a3d9', 'nothing'])
})
