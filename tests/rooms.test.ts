import { readdirSync, readFileSync } from 'node:fs'
import { posix } from 'node:path'
import { expect, it } from 'vitest'

type RoomOf = (path: string) => string | undefined

const filesIn = (folder: string) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter(
    (file) => /\.(ts|vue)$/.test(file) && !/\.(test|fixture|bench|d)\./.test(file),
  )

/** Which room imports which. A page or a dialog that is loaded when it opens, `import('…')`, doesn't count. */
function importsIn(folder: string, roomOf: RoomOf, line: RegExp) {
  return filesIn(folder)
    .flatMap((file) =>
      [...readFileSync(`${folder}/${file}`, 'utf8').matchAll(line)].map(([, path = '']) => ({
        from: roomOf(file),
        to: roomOf(path.startsWith('@/') ? path.slice(2) : posix.join(posix.dirname(file), path)),
      })),
    )
    .filter(({ from, to }) => from && to && from !== to)
}

it.each<[string, string, RoomOf, RegExp]>([
  [
    'areas and no stores',
    'src',
    // "areas/calendar" or "stores/auth", for whatever lies in it.
    (path) => /^(areas\/[^/]+|stores\/\w+)/.exec(path)?.[0],
    /^(?:import|export|\}) .*'([@.][^']+)'$/gm,
  ],
  [
    'modules of the local service',
    'local-service',
    (path) => path.replace(/(\/index)?(\.ts)?$/, ''),
    // They may use each other's types.
    /^(?:import(?! type)|export|\}) .*'(\.[^']+)'$/gm,
  ],
])('no %s import each other in a circle', (_, folder, roomOf, line) => {
  let circles = importsIn(folder, roomOf, line)
  for (let count = 0; count !== circles.length;) {
    count = circles.length
    // Whoever imports nobody, or is imported by nobody, is in no circle.
    circles = circles.filter(
      ({ from, to }) => circles.some((next) => next.from === to) && circles.some((last) => last.to === from),
    )
  }
  expect([...new Set(circles.map(({ from, to }) => `${from} → ${to}`))]).toEqual([])
})

it('every file of the program is on a page, or says that it is on none', () => {
  const nameOf = (path: string) => path.replace(/(\/index)?(\.ts)?$/, '')
  const imports = importsIn('src', nameOf, /(?:from|import|import\() ?'([@.][^']+)'/g)
  const shown = new Set<string | undefined>(['main'])
  // What is found on the way is visited, too.
  for (const file of shown) for (const { from, to } of imports) if (from === file) shown.add(to)
  const left = filesIn('src').filter(
    (file) => !shown.has(nameOf(file)) && !/\/(unshown|older-events)\//.test(file),
  )
  expect(left, 'On no page: import it, delete it, or move it to unshown/ in its area').toEqual([])
})
