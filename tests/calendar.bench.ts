/**
 * The speed of the calendar's grid, as a ratio against a well-known calendar component that draws the same week in the same
 * run: machines differ, ratios hardly. Run by `npm run bench`.
 */
import { middle, openBench } from './openBench'

interface Result {
  draw: number
  change: number
  boxes: number
}
type Bench = Record<'drawOwn' | 'drawOther', (count: number) => Promise<Result>> & {
  idle: () => Promise<number>
}

const limit = 0.4
const rounds = 9

const bench = await openBench<Bench>('./calendar-bench')

for (const count of [300, 1500]) {
  const results = { drawOwn: [] as Result[], drawOther: [] as Result[] }
  const idle: number[] = []
  for (let round = 0; round < rounds; round++)
    for (const name of ['drawOwn', 'drawOther'] as const) {
      idle.push(await bench.run('idle'))
      results[name].push(await bench.run(name, count))
    }
  const frame = middle(idle)
  const of = (list: Result[], figure: 'draw' | 'change') =>
    Math.max(middle(list.map((result) => result[figure])) - frame, 0)
  const [own, other] = [of(results.drawOwn, 'draw'), of(results.drawOther, 'draw')]
  const [ownChange, otherChange] = [of(results.drawOwn, 'change'), of(results.drawOther, 'change')]
  console.log(
    `${results.drawOwn[0]?.boxes} boxes: ${own.toFixed(0)} ms, ${(own / other).toFixed(2)} times the other calendar (${other.toFixed(0)} ms, limit ${limit}); one change ${ownChange.toFixed(1)} ms (${otherChange.toFixed(0)} ms)`,
  )
  if (own > limit * other) process.exitCode = 1
}

await bench.close()
