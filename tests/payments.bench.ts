/**
 * The money of a large school: how long until 4,000 unpaid students are drawn once their answer is there, and how long a choice
 * among 4,000 students takes for a key. Of nine rounds the quickest counts: whatever else the machine does only adds to them.
 */
import { openBench } from './openBench'

type Bench = { draw: () => Promise<number>; type: () => Promise<number[]> }

const bench = await openBench<Bench>('./payments-bench')
const drawn: number[] = []
const typed: number[][] = []
for (let round = 0; round < 9; round++) {
  drawn.push(await bench.run('draw'))
  typed.push(await bench.run('type'))
}
await bench.close()

const slowestKey = Math.max(...typed[0]!.map((_, key) => Math.min(...typed.map((round) => round[key]!))))
const figures = [
  { what: '4,000 unpaid students', ms: Math.min(...drawn), limit: 200 },
  { what: 'the slowest key', ms: slowestKey, limit: 50 },
]
for (const { what, ms, limit } of figures) {
  console.log(`${what}: ${ms.toFixed(0)} ms (limit ${limit})`)
  if (ms > limit) process.exitCode = 1
}
