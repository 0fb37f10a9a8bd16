/**
 * The speed of the entity store, as ratios against plain work on arrays in the same run: machines differ, ratios hardly.
 * Run by `npm run bench`.
 */
import { setFlagsFromString } from 'node:v8'
import { runInNewContext } from 'node:vm'
import { computed, effect, effectScope } from 'vue'
import { Entity, text, value } from './core'

class Student extends Entity('bench-students', {
  id: value<number | null>(null),
  ...Object.fromEntries(
    Array.from({ length: 60 }, (_, i) => [`field${i}`, i % 2 ? text() : value<unknown>(null)]),
  ),
}) {}

class Lesson extends Entity('bench-lessons', {
  id: value<number | null>(null),
  start: text(),
  duration: value<number | null>(null),
  teacherId: value<number | null>(null),
}) {
  static override readonly indexedGetters = ['startDate']
  get startDate() {
    return this.start.slice(0, 10)
  }
}

const days = Array.from({ length: 7 }, (_, day) => `2026-03-${String(day + 2).padStart(2, '0')}`)
const teachers = Array.from({ length: 60 }, (_, i) => i + 1)
const students = Array.from({ length: 4000 }, (_, i) => ({
  id: i + 1,
  ...Object.fromEntries(Array.from({ length: 60 }, (_, field) => [`field${field}`, `${i} ${field}`])),
}))
const lessons = Array.from({ length: 1500 }, (_, i) => ({
  id: i + 1,
  start: `${days[i % 7]} ${String(7 + (i % 11)).padStart(2, '0')}:00:00`,
  duration: 45,
  teacherId: teachers[(i * 7) % 60],
}))

setFlagsFromString('--expose-gc')
const collectGarbage = runInNewContext('gc') as () => void

/** The middle of several runs, in milliseconds. */
function time(run: () => unknown, before: () => unknown = () => {}) {
  const runs = Array.from({ length: 15 }, () => {
    before()
    const start = performance.now()
    run()
    return performance.now() - start
  })
  return runs.sort((a, b) => a - b)[7] ?? Infinity
}

function columns(read: (day: string, teacher: number) => unknown) {
  for (const day of days) for (const teacher of teachers) read(day, teacher)
}

const copy = time(() => students.map((student) => ({ ...student })))
const create = time(() => Student.create(students))

const filter = time(() =>
  columns((day, teacher) =>
    lessons
      .filter((lesson) => lesson.start.slice(0, 10) === day && lesson.teacherId === teacher)
      .sort((a, b) => (a.start < b.start ? -1 : 1)),
  ),
)
const column = (day: string, teacher: number) =>
  Lesson.query().where('startDate', day).where('teacherId', teacher).orderBy('start').get()
const query = time(
  () => columns(column),
  () => Lesson.create(lessons),
)

function wokenColumns() {
  let woken = 0
  Lesson.create(lessons)
  const shown = effectScope()
  shown.run(() =>
    columns((day, teacher) => {
      const rows = computed(() => column(day, teacher))
      effect(() => {
        woken++
        return rows.value
      })
    }),
  )
  woken = 0
  Lesson.update(1, { duration: 90 })
  shown.stop()
  return woken
}
const woken = wokenColumns()

/** What stays in memory, in megabytes, after a year of weeks was shown and left again. */
function yearOfWeeks(store: (lessons: object[]) => unknown) {
  Lesson.deleteAll()
  collectGarbage()
  const before = process.memoryUsage().heapUsed
  for (let week = 0; week < 52; week++) {
    const dayOf = (day: number) => new Date(Date.UTC(2027, 0, 4 + 7 * week + day)).toISOString().slice(0, 10)
    const shown = effectScope()
    store(
      lessons.map(({ id, ...lesson }, i) => ({
        ...lesson,
        id: id + week * 1500,
        start: `${dayOf(i % 7)} 08:00:00`,
      })),
    )
    shown.run(() => {
      for (let day = 0; day < 7; day++)
        for (const teacher of teachers) effect(() => column(dayOf(day), teacher))
      effect(() => lessons.forEach((_, i) => Lesson.find(i + 1 + week * 1500)))
    })
    shown.stop()
  }
  Lesson.deleteAll()
  column(days[0]!, 1)
  collectGarbage()
  return (process.memoryUsage().heapUsed - before) / 2 ** 20
}
const left = Math.max(yearOfWeeks(Lesson.create.bind(Lesson)), yearOfWeeks(Lesson.insert.bind(Lesson)))

const many = Array.from({ length: 78_000 }, (_, i) => ({ id: 78_000 - i, duration: 45 }))
Lesson.create(many)
effect(() => Lesson.all())
const write = time(() => Lesson.update(5, { duration: 90 }))
const copyMany = time(() => [...many])

const rows = [
  ['create 4,000 students of 60 fields', create, 100, 'copying the records', copy],
  ['420 column queries of a week with 1,500 lessons', query, 10, 'filtering an array', filter],
  ['a write while all 78,000 rows are read', write, 10, 'copying the list', copyMany],
] as const
for (const [name, ms, limit, baseline, baseMs] of rows)
  console.log(
    `${name}: ${ms.toFixed(1)} ms (limit ${limit} ms), ${(ms / baseMs).toFixed(2)} times ${baseline} (${baseMs.toFixed(1)} ms)`,
  )
console.log(`one changed lesson wakes ${woken} of 420 columns (limit 1)`)
console.log(`a year of weeks leaves ${left.toFixed(1)} MB (limit 2 MB)`)
if (rows.some(([, ms, limit]) => ms > limit) || woken !== 1 || left > 2) process.exitCode = 1
