// The widths at which the widget kit's styles change, made those of its script, which `src/theme.ts` sets.
import type { Plugin } from 'vite'

const widths = { 840: 960, 1145: 1264, 1545: 1904, 2138: 2560 }

/** A range ends 0.02 pixels before the next one. */
export const withOwnWidths = (styles: string) =>
  Object.entries(widths).reduce(
    (changed, [from, to]) =>
      changed
        .replaceAll(`-width: ${from}px`, `-width: ${to}px`)
        .replaceAll(`-width: ${Number(from) - 0.02}px`, `-width: ${to - 0.02}px`),
    styles,
  )

export const breakpoints = (): Plugin => ({
  name: 'breakpoints',
  enforce: 'pre',
  // Containers grow with the window, whatever the script calls its size.
  transform: {
    filter: { id: { include: /vuetify\/lib\/.*\.css/, exclude: /VContainer/ } },
    handler: withOwnWidths,
  },
})
