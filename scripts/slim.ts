// Ships of the icon font and of the widget kit's helper classes only what the program uses. Both are found by name:
// a name stands in the source in full, or its first word does, before what is put in: `text-${color}`.
import { mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { resolve } from 'node:path'
import subsetFont from 'subset-font'
import type { Plugin } from 'vite'

const kit = 'node_modules/vuetify/lib'
const iconFont = 'node_modules/@mdi/font'
const cutFont = resolve('node_modules/.cache/icons.woff2')

function read(folder: string, kind: RegExp) {
  return readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((file) => kind.test(file) && !/\.(test|bench)\.ts$/.test(file))
    .map((file) => ({ file: `${folder}/${file}`, text: readFileSync(`${folder}/${file}`, 'utf8') }))
}

const program = () => [...read('src', /\.(vue|ts)$/), ...read('local-service', /\.ts$/)]

/** What is drawn for each icon name that stands in the source, and a sentence for each that the font doesn't know. */
export function usedIcons() {
  const styles = readFileSync(`${iconFont}/css/materialdesignicons.css`, 'utf8')
  const offered = new Map(
    Array.from(styles.matchAll(/\.(mdi-[\w-]+)::before \{\s*content: "\\(\w+)"/g), ([, name, code]) => [
      name!,
      String.fromCodePoint(parseInt(code!, 16)),
    ]),
  )
  const used = new Map<string, string>()
  const unknown: string[] = []
  for (const { file, text } of [...program(), ...read(`${kit}/iconsets`, /^mdi\.js$/)])
    for (const [name] of text.matchAll(/(?<![\w-])mdi-[\w-]*/g)) {
      // "mdi-sort-clock" and `mdi-numeric-${n}` are beginnings, to which the program adds the rest.
      const beginning = name.replace(/-?$/, '-')
      const icons = offered.has(name)
        ? [name]
        : [...offered.keys()].filter((icon) => name !== 'mdi-' && icon.startsWith(beginning))
      for (const icon of icons) used.set(icon, offered.get(icon)!)
      if (!icons.length) unknown.push(`There is no icon "${name}", which ${file} asks for.`)
    }
  return { used, unknown, unused: [...offered.keys()].filter((name) => !used.has(name)) }
}

const classesIn = (styles: string) => styles.match(/(?<=\.)[a-z][\w-]+/g) ?? []
const helpers = () => classesIn(readFileSync(`${kit}/styles/utilities.css`, 'utf8'))

/** A sentence for each class that is named as the widget kit names its helpers, and that no style knows. */
export function unknownHelpers() {
  const sources = read('src', /\.(vue|css)$/)
  const colours = readFileSync('src/theme.ts', 'utf8').match(/[a-z]+(?=: '#)/g)!
  const known = new Set([
    ...sources.flatMap(({ text }) => classesIn(text.replace(/^[^]*<\/template>/, ''))),
    ...read(kit, /\.css$/).flatMap(({ text }) => classesIn(text)),
    ...colours.flatMap((colour) => [`text-${colour}`, `bg-${colour}`]),
  ])
  const kinds = new Set(helpers().map((name) => name.split('-')[0]))
  return sources.flatMap(({ file, text }) =>
    Array.from(text.matchAll(/(?<![:\w])(?:[a-z]+-)?class="([^"]+)"/g), ([, names]) => names!.split(/\s+/))
      .flat()
      .filter((name) => kinds.has(name.split('-')[0]) && !known.has(name))
      .map((name) => `There is no class "${name}", which ${file} asks for.`),
  )
}

/** Helper classes that neither the program nor the widget kit names or puts together. Colours stay: records name them, too. */
function unusedHelpers() {
  const source = [...program(), ...read(kit, /\.js$/)].map(({ text }) => text).join('\n')
  const named = new Set(source.match(/[\w-]+/g))
  const composed = new Set(
    Array.from(source.matchAll(/(?<![\w-])([a-z]+)-[\w-]*(?:\$\{|['"`]\s*\+)/g), ([, word]) => word),
  )
  // `text-${color}` names no size of the screen, as "text-md-center" does.
  const isComposed = (name: string) =>
    composed.has(name.split('-')[0]) && !/^text-(sm|md|lg|xl|xxl)-/.test(name)
  return [...new Set(helpers())].filter((name) => !named.has(name) && !isComposed(name))
}

/** Classes of the kit and of the icon font that a built program has no styles for. */
export const leftOut = () => [...unusedHelpers(), ...usedIcons().unused]

export const slim = (): Plugin => ({
  name: 'slim',
  apply: 'build',
  enforce: 'pre',
  // No language of the program runs from right to left.
  config: () => ({ css: { lightningcss: { unusedSymbols: ['v-locale--is-rtl', ...leftOut()] } } }),
  async buildStart() {
    const { used, unknown } = usedIcons()
    const faults = [...unknown, ...unknownHelpers()]
    if (faults.length) this.error(faults.join('\n'))
    const font = readFileSync(`${iconFont}/fonts/materialdesignicons-webfont.woff2`)
    mkdirSync(resolve(cutFont, '..'), { recursive: true })
    writeFileSync(cutFont, await subsetFont(font, [...used.values()].join(''), { targetFormat: 'woff2' }))
  },
  transform(code, id) {
    if (!id.includes('materialdesignicons.css')) return undefined
    const [first, ...others] = code.match(/^ {2}src: .*;$/gm)!
    return others
      .reduce((rest, source) => rest.replace(source, ''), code)
      .replace(first, `src: url("${cutFont}") format("woff2");`)
  },
})
