/*
 * Fills a new school's calendar with practice lessons around today and serves the calendar by
 * date. `seedLessons` walks through days, teachers and hours and lets dice decide which slots are
 * taken. The handler then filters `school.lessons` by day.
 */
import type { Answers } from './answers'
import { day, dice, type Student, type Teacher } from './people'
import type { SchoolSize } from './school'

export interface Lesson {
  id: number
  type: string
  start: string
  duration: number
  lessonDuration: number
  lessonsAmount: number
  teacherId: number
  studentId: number | null
  studentsIds: number[]
  studentName: string
  lessonTypeId: number | null
  group: string | null
  status: string | null
  licenseId: number | null
  primaryVehicleId: number | null
  meetingPlace: string
}

const hours = ['08:00', '09:30', '11:00', '13:00', '14:30', '16:00', '17:30']

/** Practice lessons from last Monday's week to the week after next: about five a day for each instructor. */
export function seedLessons(
  people: { teachers: Teacher[]; students: Student[] },
  size: SchoolSize,
): Lesson[] {
  const roll = dice(7)
  // Days from today back to this week's Monday: on a Wednesday (3 + 6) % 7 gives 2, so -2. Sunday
  // gives -6 and so closes the week.
  const monday = -((new Date().getDay() + 6) % 7)
  const lessons: Lesson[] = []
  for (let distance = monday - 7; distance < monday + 21; distance++) {
    // Nobody drives on Sundays.
    if ((distance - monday + 7) % 7 === 6) continue
    for (const teacher of people.teachers)
      for (const hour of hours) {
        // Leaves out three of ten slots, or four in a large school. Of seven hours about five or
        // four remain.
        if (roll(10) > (size === 'large' ? 5 : 6)) continue
        // An id serves as a position, so `people.students` must be ordered by id from 1 without
        // gaps. A teacher without active students gets the first one.
        const student =
          people.students[(teacher.activeStudentsIds[roll(teacher.activeStudentsIds.length)] ?? 1) - 1]
        const lessonTypeId = 1 + roll(4)
        lessons.push({
          id: lessons.length + 1,
          type: 'PRACTICE',
          start: `${day(distance)} ${hour}:00`,
          duration: 90,
          lessonDuration: 45,
          lessonsAmount: 2,
          teacherId: teacher.id,
          studentId: student.id,
          studentsIds: [student.id],
          studentName: student.fullName,
          lessonTypeId,
          group: lessonTypeId === 1 ? 'normal' : 'special',
          status: roll(9) ? 'ACCEPTED' : 'REQUESTED',
          licenseId: 1,
          primaryVehicleId: teacher.id,
          meetingPlace: 'Hafenstraße 12',
        })
      }
  }
  return lessons
}

export const lessons: Answers = {
  'GET /calendar': ({ school, query }) =>
    school.lessons.filter((lesson) => {
      const date = lesson.start.slice(0, 10)
      // Both ends count, and a missing end leaves that side open.
      return (!query.from || date >= String(query.from)) && (!query.to || date <= String(query.to))
    }),
}
