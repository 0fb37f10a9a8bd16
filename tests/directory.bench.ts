/**
 * How long the tree of 8,000 entries takes from the service's answer to the screen, with ten student files open. Told in
 * milliseconds, and as a ratio to a frame in which the answer is only read.
 */
import { middle, openBench } from './openBench'

type Bench = { draw: () => Promise<Record<'least' | 'closed' | 'open' | 'files', number>> }

const limit = 200
const bench = await openBench<Bench>('./directory-bench')
const rounds: Awaited<ReturnType<Bench['draw']>>[] = []
for (let round = 0; round < 7; round++) rounds.push(await bench.run('draw'))
await bench.close()

const of = (figure: keyof (typeof rounds)[0]) => middle(rounds.map((round) => round[figure]))
for (const state of ['closed', 'open'] as const) {
  const [ms, ratio] = [of(state), of(state) / of('least')]
  console.log(
    `8,000 entries, groups ${state}, ${of('files')} files: ${ms.toFixed(0)} ms (limit ${limit}), ${ratio.toFixed(1)} times reading the answer (${of('least').toFixed(0)} ms)`,
  )
  if (ms > limit) process.exitCode = 1
}
