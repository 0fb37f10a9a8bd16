import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { withOwnWidths } from '../scripts/breakpoints'

const kit = 'node_modules/vuetify/lib'

test('the styles of the widget kit change at the widths that its script is told', () => {
  const told = /thresholds: \{(.*?)\}/.exec(readFileSync('src/theme.ts', 'utf8'))![1]!
  const styles = readdirSync(kit, { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.css'))
    .map((file) => withOwnWidths(readFileSync(`${kit}/${file}`, 'utf8')))
    .join('\n')
  const widths = Array.from(styles.matchAll(/\((?:min|max)-width: ([\d.]+)px\)/g), ([, width]) =>
    Math.ceil(Number(width)),
  )
  expect(new Set(widths)).toEqual(new Set(told.match(/\d+/g)!.map(Number).filter(Boolean)))
})
