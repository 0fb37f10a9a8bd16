/**
 * The exam list of a large school: how long 600 rows with eight tags each take to be drawn, as a ratio to what the browser
 * needs for the ready-made elements, and how many frames come late while it is scrolled, against a list of names alone.
 */
import { middle, openBench } from './openBench'

type Bench = {
  draw: () => Promise<{ own: number; least: number }>
  scroll: (list: 'exams' | 'names') => Promise<number>
}

const bench = await openBench<Bench>('./exam-list-bench')
const drawn: Awaited<ReturnType<Bench['draw']>>[] = []
const late = { exams: [] as number[], names: [] as number[] }
for (let round = 0; round < 5; round++) {
  drawn.push(await bench.run('draw'))
  for (const list of ['names', 'exams'] as const) late[list].push(await bench.run('scroll', list))
}
await bench.close()

const [own, least] = [middle(drawn.map(({ own }) => own)), middle(drawn.map(({ least }) => least))]
const [exams, names] = [middle(late.exams), middle(late.names)]
console.log(
  `600 rows: drawn in ${own.toFixed(0)} ms, ${(own / least).toFixed(1)} times the browser's own work (${least.toFixed(0)} ms); of 200 frames of scrolling ${exams} came late (${names} with names alone)`,
)
// A busy machine lets a few be late.
if (exams > names + 20) process.exitCode = 1
