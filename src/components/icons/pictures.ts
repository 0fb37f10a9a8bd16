import { h, type FunctionalComponent } from 'vue'

/** A picture in the size and colour of the text around it. */
const icon =
  (...paths: string[]): FunctionalComponent =>
  () =>
    h(
      'svg',
      { viewBox: '0 0 24 24', fill: 'currentColor', 'aria-hidden': true, class: 'v-icon__svg' },
      paths.map((d) => h('path', { d, 'fill-rule': 'evenodd' })),
    )

export const Coins = icon(
  'M9 4c4 0 7 1.3 7 3s-3 3-7 3-7-1.3-7-3 3-3 7-3z',
  'M2 9.200c1.5 1.1 4 1.8 7 1.800s5.5-.7 7-1.800V11c0 1.7-3 3-7 3s-7-1.3-7-3z',
  'M2 13.200c1.5 1.1 4 1.8 7 1.8.3 0 .7 0 1-.03V17.97L9 18c-4 0-7-1.3-7-3z',
  'M17 11.500a5.5 5.5 0 1 1 0 11 5.5 5.5 0 0 1 0-11zm0 2.5-1 2-2.2.3 1.6 1.6-.4 2.2 2-1.1 2 1.1-.4-2.2 1.6-1.6-2.2-.3z',
)
export const JokerHat = icon(
  'M12 5c1.5 2.5 2.3 5 2.5 8 1.2-2.8 3-4.6 5.5-5.500a1.5 1.5 0 1 1 1.3 2.300C20.5 11.5 20 14 20 17H4c0-3-.5-5.5-1.3-7.200A1.5 1.5 0 1 1 4 7.500c2.5.9 4.3 2.7 5.5 5.5.2-3 1-5.5 2.5-8z',
  'M12 2a1.5 1.5 0 1 1 0 3 1.5 1.5 0 0 1 0-3zM4 18.500h16V21H4z',
)
export const Vaccine = icon(
  'm16.5 2.5 5 5-1.4 1.4-1.2-1.1-2.1 2.1 1.4 1.4-1.4 1.4-.7-.7-6.7 6.700c-.8.8-2 .8-2.8.3l-3.2 3.200L2 20.800l3.2-3.200c-.5-.8-.5-2 .3-2.800l6.7-6.7-.7-.7 1.4-1.4 1.4 1.4 2.1-2.1-1.3-1.400zM7.5 15.700l1 1 5.8-5.8-1-1z',
)
/** The outside learning platform: a book with a tick. */
export const RedazIdoVurez = icon(
  'M2 5c3.5-1 7-.6 10 1.200C15 4.4 18.5 4 22 5v14c-3.5-1-7-.6-10 1.200C9 18.4 5.5 18 2 19zm9 2.800C8.7 6.7 6.3 6.3 4 6.700v10c2.4-.3 4.8 0 7 .9zm8.3 1.5-1.4-1.4-3.2 3.2-1.2-1.2-1 1v1.600l2.2 2.200z',
)
