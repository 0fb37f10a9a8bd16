import { readdirSync, readFileSync } from 'node:fs'
import { posix } from 'node:path'
import { expect, it } from 'vitest'

const files = ['areas', 'stores'].flatMap((room) =>
  readdirSync(`src/${room}`, { recursive: true, encoding: 'utf8' }).map((file) => `${room}/${file}`),
)

/** "areas/calendar" or "stores/auth", for whatever lies in it. */
const roomOf = (path: string) => /^(areas\/[^/]+|stores\/\w+)/.exec(path)?.[0]

const imports = files
  .filter((file) => /\.(ts|vue)$/.test(file) && !file.includes('.test.'))
  .flatMap((file) =>
    // A page or a dialog that is loaded when it opens, `import('…')`, doesn't count.
    [...readFileSync(`src/${file}`, 'utf8').matchAll(/^(?:import|export|\}) .*'([@.][^']+)'$/gm)].map(
      ([, path = '']) => ({
        from: roomOf(file),
        to: roomOf(path.startsWith('@/') ? path.slice(2) : posix.join(posix.dirname(file), path)),
      }),
    ),
  )

it('no areas and no stores import each other in a circle', () => {
  let circles = imports.filter(({ from, to }) => to && from !== to)
  for (let count = 0; count !== circles.length;) {
    count = circles.length
    // Whoever imports nobody, or is imported by nobody, is in no circle.
    circles = circles.filter(
      ({ from, to }) => circles.some((next) => next.from === to) && circles.some((last) => last.to === from),
    )
  }
  expect([...new Set(circles.map(({ from, to }) => `${from} → ${to}`))]).toEqual([])
})
