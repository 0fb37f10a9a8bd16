/**
 * The speed of the entity store, as ratios against plain work on arrays in the same run: machines differ, ratios hardly.
 * Run by `npm run bench`.
 */
import { computed, effect } from 'vue'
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

let woken = 0
Lesson.create(lessons)
columns((day, teacher) => {
  const rows = computed(() => column(day, teacher))
  effect(() => {
    woken++
    return rows.value
  })
})
woken = 0
Lesson.update(1, { duration: 90 })

const rows = [
  ['create 4,000 students of 60 fields', create, 100, 'copying the records', copy],
  ['420 column queries of a week with 1,500 lessons', query, 10, 'filtering an array', filter],
] as const
for (const [name, ms, limit, baseline, baseMs] of rows)
  console.log(
    `${name}: ${ms.toFixed(1)} ms (limit ${limit} ms), ${(ms / baseMs).toFixed(2)} times ${baseline} (${baseMs.toFixed(1)} ms)`,
  )
console.log(`one changed lesson wakes ${woken} of 420 columns (limit 1)`)
if (create > 100 || query > 10 || woken !== 1) process.exitCode = 1
