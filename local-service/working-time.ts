import { eachDayOfInterval, format, parseISO } from 'date-fns'
import type { WorkedMinutes } from '../src/services/TeachersApi'
import { list, only, records, refuse, type Request } from './answers'
import { allAppointments, type Appointment } from './appointments'
import { day } from './dates'
import type { Teacher } from './people'
import { pdf } from './pdf'
import { lessonTypes } from './reference-data'
import type { School } from './school'
import { teacherOf } from './teachers'

const none: WorkedMinutes = { drivingWorkedMinutes: 0, totalWorkedMinutes: 0 }

/** What counts is what the calendar counts, too: lessons that took place, theory, and what was marked as work. */
function worked(school: School, one: Appointment): WorkedMinutes {
  const type = lessonTypes(school).find(({ id }) => id === one.lessonTypeId)
  if (one.group === 'planned_exam') return none
  const isDriving = one.type === 'PRACTICE' && one.status === 'ACCEPTED'
  const isMissed = /^(MISSED|JOKER)/.test(one.status ?? '')
  const isWork =
    isDriving ||
    (isMissed && school.record.includeMissedLessonsInWorkingTime) ||
    one.type === 'THEORY' ||
    (one.type === 'SPECIAL' && one.isWorkTime)
  return {
    drivingWorkedMinutes: isDriving && type?.isDrivingWorktime ? one.duration : 0,
    totalWorkedMinutes: isWork ? one.duration : 0,
  }
}

const plus = (one: WorkedMinutes, other: WorkedMinutes): WorkedMinutes => ({
  drivingWorkedMinutes: one.drivingWorkedMinutes + other.drivingWorkedMinutes,
  totalWorkedMinutes: one.totalWorkedMinutes + other.totalWorkedMinutes,
})

/** The calendar's first day: last Monday's week, where there are samples. */
const beginning = records(({ hasSamples }) => (hasSamples ? day(-((new Date().getDay() + 6) % 7) - 7) : ''))

/** Of the days before the calendar, only their figures are left: Thursdays were too long. */
function remembered(date: string, teacher: Teacher): WorkedMinutes {
  const weekDay = parseISO(date).getDay()
  if (weekDay === 0 || date < teacher.createdAt) return none
  if (weekDay === 6) return { drivingWorkedMinutes: 0, totalWorkedMinutes: 90 }
  const drivingWorkedMinutes = weekDay === 4 ? 540 : 45 * (5 + ((teacher.id + Number(date.slice(8))) % 6))
  return { drivingWorkedMinutes, totalWorkedMinutes: drivingWorkedMinutes + (weekDay % 2 ? 90 : 0) }
}

/** What each instructor works from one day to another. */
export function workedBetween(school: School, from: string, to: string): Map<number, WorkedMinutes> {
  const dates = eachDayOfInterval({ start: parseISO(from), end: parseISO(to) }).map((date) =>
    format(date, 'yyyy-MM-dd'),
  )
  const sums = new Map(
    school.teachers.map((teacher) => {
      const before = dates.filter((date) => date < beginning(school)).map((date) => remembered(date, teacher))
      return [teacher.id, before.reduce(plus, none)]
    }),
  )
  for (const one of allAppointments(school)) {
    const sum = sums.get(one.teacherId!)
    const date = one.start.slice(0, 10)
    if (sum && !one.deletedAt && date >= from && date <= to)
      sums.set(one.teacherId!, plus(sum, worked(school, one)))
  }
  return sums
}

const workedOn = (school: School, teacher: Teacher, date: string) =>
  workedBetween(school, date, date).get(teacher.id)!

/** Every day of the month that has come. */
function workedTime(request: Request) {
  const teacher = teacherOf(request)
  const { year, month } = request.query
  const length = new Date(Number(year), Number(month), 0).getDate()
  const dates = Array.from(
    { length },
    (_, index) => `${year}-${String(month).padStart(2, '0')}-${String(index + 1).padStart(2, '0')}`,
  )
  return Object.fromEntries(
    dates
      .filter((date) => date <= day(0))
      .map((date) => [date, workedOn(request.school, teacher, date)] as const)
      .filter(([, { totalWorkedMinutes }]) => totalWorkedMinutes),
  )
}

export const workingTime = only(['school-administrator', 'teacher'], {
  'GET /teachers/:id/worked-time': workedTime,
  'GET /teachers/:id/daily-worktime-pdf': (request) => {
    const teacher = teacherOf(request)
    const dates = list(String)(request.query.dates).sort()
    if (!dates.length) refuse({ dates: 'Bitte wählen Sie mindestens einen Tag.' })
    const lines = dates.flatMap((date) => {
      const { drivingWorkedMinutes, totalWorkedMinutes } = workedOn(request.school, teacher, date)
      const lessons = allAppointments(request.school).filter(
        (one) => one.teacherId === teacher.id && !one.deletedAt && one.start.startsWith(date),
      )
      return [
        '',
        `${date}: Fahren ${drivingWorkedMinutes} Min., gesamt ${totalWorkedMinutes} Min.`,
        ...lessons.map(
          ({ start, duration, studentName }) => `  ${start.slice(11, 16)}  ${duration} Min.  ${studentName}`,
        ),
      ]
    })
    return pdf(`Tagesübersicht ${teacher.fullName}`, lines)
  },
})
