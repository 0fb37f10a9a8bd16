/**
 * The students directory of a large school: how long until the tree of 8,000 entries stands beside an exam list of 800,
 * until the start page is back from a student's file, and from an answer to the new tree with ten files open. Told in
 * milliseconds, and as a ratio to a frame in which the answer is only read.
 */
import { middle, openBench } from './openBench'

type Bench = {
  open: () => Promise<Record<'opening' | 'home', number>>
  draw: () => Promise<Record<'least' | 'closed' | 'open' | 'files', number>>
}

/** How many times reading the answer. */
const limits = { opening: 60, home: 15, closed: 15, open: 15 }
const bench = await openBench<Bench>('./directory-bench')
const rounds: (Awaited<ReturnType<Bench['open']>> & Awaited<ReturnType<Bench['draw']>>)[] = []
for (let round = 0; round < 7; round++)
  rounds.push({ ...(await bench.run('open')), ...(await bench.run('draw')) })
await bench.close()

const of = (figure: keyof (typeof rounds)[0]) => middle(rounds.map((round) => round[figure]))
console.log(
  `8,000 entries, 800 exams, ${of('files')} files; reading the answer takes ${of('least').toFixed(0)} ms`,
)
for (const [figure, limit] of Object.entries(limits)) {
  const ms = of(figure as keyof typeof limits)
  const ratio = ms / of('least')
  console.log(`${figure}: ${ms.toFixed(0)} ms, ${ratio.toFixed(1)} times that (limit ${limit})`)
  if (ratio > limit) process.exitCode = 1
}
