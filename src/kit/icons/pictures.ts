import { h, type FunctionalComponent } from 'vue'

/** A picture in the size and colour of the text around it, or in a colour of its own. */
const icon =
  (paths: string[], fill = 'currentColor'): FunctionalComponent =>
  () =>
    h(
      'svg',
      { viewBox: '0 0 24 24', style: { fill }, 'aria-hidden': true, class: 'v-icon__svg' },
      paths.map((d) => h('path', { d, 'fill-rule': 'evenodd' })),
    )

/** These two alone would have the sign-in page load the icon font. */
export const Eye = icon([
  'M12 9a3 3 0 1 0 0 6 3 3 0 0 0 0-6m0 8a5 5 0 1 1 0-10 5 5 0 0 1 0 10m0-12.5C7 4.5 2.73 7.61 1 12c1.73 4.39 6 7.5 11 7.5s9.27-3.11 11-7.5c-1.73-4.39-6-7.5-11-7.5',
])
export const EyeOff = icon([
  'M11.83 9 15 12.16V12a3 3 0 0 0-3-3zm-4.3.8 1.55 1.55A3 3 0 0 0 12.65 14.92l1.55 1.55A5 5 0 0 1 7.53 9.8M2 4.27l2.73 2.73C3.08 8.3 1.78 10 1 12c1.73 4.39 6 7.5 11 7.5 1.55 0 3.03-.3 4.38-.84L19.73 22 21 20.73 3.27 3M12 7a5 5 0 0 1 4.64 6.82l2.93 2.93A11.8 11.8 0 0 0 23 12c-1.73-4.39-6-7.5-11-7.5-1.4 0-2.74.25-4 .7l2.17 2.15A5 5 0 0 1 12 7',
])
export const Coins = icon([
  'M9 4c4 0 7 1.3 7 3s-3 3-7 3-7-1.3-7-3 3-3 7-3z',
  'M2 9.2c1.5 1.1 4 1.8 7 1.8s5.5-.7 7-1.8V11c0 1.7-3 3-7 3s-7-1.3-7-3z',
  'M2 13.2c1.5 1.1 4 1.8 7 1.8h1v3H9c-4 0-7-1.3-7-3z',
  'M17 11.5a5.5 5.5 0 1 1 0 11 5.5 5.5 0 0 1 0-11zm0 2.5-1 2-2.2.3 1.6 1.6-.4 2.2 2-1.1 2 1.1-.4-2.2 1.6-1.6-2.2-.3z',
])
/** Three points with bells above a band. */
export const JokerHat = icon([
  'M6.5 17.5c0-3.2-.7-5-2-5-.9 0-1.3.7-1.4 1.7L1.3 14C1.2 9.3 3 6.3 5.8 6.3c1.9 0 3.2 1.2 4 3.1.2-2.1.9-4 2.2-5.4 1.3 1.4 2 3.3 2.2 5.4.8-1.9 2.1-3.1 4-3.1 2.8 0 4.6 3 4.5 7.7l-1.8.2c-.1-1-.5-1.7-1.4-1.7-1.3 0-2 1.8-2 5z',
  'M12 .6a1.8 1.8 0 1 1 0 3.6 1.8 1.8 0 0 1 0-3.6zM2.1 13.7a1.8 1.8 0 1 1 0 3.6 1.8 1.8 0 0 1 0-3.6zm19.8 0a1.8 1.8 0 1 1 0 3.6 1.8 1.8 0 0 1 0-3.6z',
  'M5.5 19h13v3h-13z',
])
/** A syringe with its vial. */
export const Vaccine = icon([
  'm15.5 1.5 5 5-1.4 1.4-1.2-1.1-2.1 2.1 1.4 1.4-1.4 1.4-.7-.7-6.7 6.7c-.8.8-2 .8-2.8.3l-3.2 3.2L1 19.8l3.2-3.2c-.5-.8-.5-2 .3-2.8l6.7-6.7-.7-.7 1.4-1.4 1.4 1.4 2.1-2.1-1.3-1.4zM6.5 14.7l1 1 5.8-5.8-1-1z',
  'M16 13h6v2h-.8v1.2c.8.4 1.3 1 1.3 1.9V22c0 .6-.4 1-1 1h-5c-.6 0-1-.4-1-1v-3.9c0-.9.5-1.5 1.3-1.9V15H16z',
])

const book = [
  'M2 5c3.5-1 7-.6 10 1.2C15 4.4 18.5 4 22 5v14c-3.5-1-7-.6-10 1.2C9 18.4 5.5 18 2 19zm9 2.8C8.7 6.7 6.3 6.3 4 6.7v10c2.4-.3 4.8 0 7 .9zm8.3 1.5-1.4-1.4-3.2 3.2-1.2-1.2-1 1v1.6l2.2 2.2z',
]
/** The outside learning platform: a book with a tick. */
export const RedazIdoVurez = icon(book)
export const RedazIdoVurezWhite = icon(book, 'white')
