/**
 * A month of a large school: how long 4,000 payments take from the answer to the screen, and how many frames come late while
 * they are scrolled, against a list of names alone.
 */
import { middle, openBench } from './openBench'

type Bench = { draw: () => Promise<number>; scroll: (list: 'payments' | 'names') => Promise<number> }

const bench = await openBench<Bench>('./school-payments-bench')
const drawn: number[] = []
const late = { payments: [] as number[], names: [] as number[] }
for (let round = 0; round < 5; round++) {
  drawn.push(await bench.run('draw'))
  for (const list of ['names', 'payments'] as const) late[list].push(await bench.run('scroll', list))
}
await bench.close()

const [time, payments, names] = [drawn, late.payments, late.names].map(middle) as [number, number, number]
console.log(
  `4,000 payments: drawn ${time.toFixed(0)} ms after the answer (at most 200); of 200 frames of scrolling ${payments} came late (${names} with names alone)`,
)
// A busy machine lets a few be late.
if (time > 200 || payments > names + 10) process.exitCode = 1
