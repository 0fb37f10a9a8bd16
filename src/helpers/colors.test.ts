import { expect, it } from 'vitest'
import { invertColor, lighten } from './colors'

it.each([
  ['#FFFFFF', '#000000'],
  ['#FFF', '#000000'],
  ['#000000', '#FFFFFF'],
  ['#BBBBBB', '#000000'],
  ['#BABABA', '#FFFFFF'],
  ['', '#FFFFFF'],
  [null, '#FFFFFF'],
  ['#12345', '#FFFFFF'],
  ['red', '#FFFFFF'],
])('on %s the text is %s', (background, text) => {
  expect(invertColor(background)).toBe(text)
})

it.each([
  ['#bf4040', '#dfa0a0'],
  ['#808080', '#c0c0c0'],
  ['#c5e1a5', '#ffffff'],
  ['#000000', '#000000'],
  ['nothing', 'nothing'],
])('%s half as light again is %s', (color, lighter) => {
  expect(lighten(color, 1.5)).toBe(lighter)
})
