/*
 * Works out the figures and short lists of the start pages, anew for each request, from the
 * school's appointments, students, movements and working times. What lies ahead runs through
 * `ahead`, which starts from what the user may see; statistics about the past read all
 * appointments and must leave out deleted ones themselves. The answers for instructors and for
 * administrators form two groups, joined at the end with those that both kinds of user and
 * students share. Dates stay text until they are shown, and an empty text stands for "never"
 * because it sorts first.
 */
import {
  differenceInCalendarDays,
  endOfISOWeek,
  endOfMonth,
  format,
  formatDistanceToNow,
  parseISO,
  startOfISOWeek,
  startOfMonth,
  subMonths,
  subWeeks,
} from 'date-fns'
import { de } from 'date-fns/locale'
import type { Counted, NewStudent, TeacherMinutes } from '../src/services/SchoolApi'
import type { StudentTeacher } from '../src/services/StudentsApi'
import type { NextScheduledStudent } from '../src/services/TeacherApi'
import type { DrivenVehicle } from '../src/services/VehiclesApi'
import type { StudentWithoutAppointments, Upcoming } from '../src/services/WidgetsApi'
import { find, flag, isStaff, ofStudents, only, type Answers, type Request } from './answers'
import { allAppointments, idsOf, visibleTo, type Appointment } from './appointments'
import { day, now } from './dates'
import { appointmentsFor, progressIn } from './education-progress'
import { alphabet } from './people'
import { unpaidStudents } from './payments/basic-amounts'
import { cents } from './payments/holds'
import { isPayment, movements } from './payments/movements'
import { licenses } from './reference-data'
import { found } from './students'
import { found as foundInDirectory } from './students-directory'
import { teacherOf } from './teachers'
import { vehicleRecords } from './vehicles/figures'
import { workedBetween } from './working-time'

const shown = (start: string) => format(parseISO(start), 'dd.MM.yyyy HH:mm')

/**
 * Covers a lesson that awaits its confirmation and a placeholder that was asked for. In a
 * student's view the flag on the placeholder means that the student asked, in the staff's view
 * that anybody did.
 */
const isRequest = ({ type, status, isRequested }: Appointment) =>
  status === 'REQUESTED' || (type === 'PLACEHOLDER' && isRequested)

/** The user's own that are still to come, the next one first. */
function ahead(request: Request, isMeant: (one: Appointment) => boolean, until = '9999') {
  // Both bounds are exclusive, so an appointment that has begun is no longer ahead. For students,
  // `visibleTo` also gives offers and the taken times of others; the test for `isSubscribed` drops
  // them, and taken times do not even have that field.
  const from = now()
  return visibleTo(request)
    .filter((one) => one.start > from && one.start < until && isMeant(one))
    .filter((one) => isStaff(request) || ('isSubscribed' in one && one.isSubscribed))
    .sort((one, other) => alphabet.compare(one.start, other.start))
}

/**
 * The period lists the midnight of each day from today on, so days without appointments can be
 * shown too. With no days it is empty.
 */
function upcoming(items: Appointment[], days = 0): Upcoming {
  const period = Array.from({ length: days }, (_, index) => `${day(index)}T00:00:00`)
  return { items, count: items.length, period }
}

/** As many as the list with these filters shows. */
const countOf = ({ school }: Request, query: object) => found({ school, query: { ...query } }).length

/**
 * Both ends belong to the range, and weeks run from Monday to Sunday. The keys are also the ranges
 * that `workedIn` accepts.
 */
const periods = {
  week: (date: Date) => [startOfISOWeek(date), endOfISOWeek(date)],
  month: (date: Date) => [startOfMonth(date), endOfMonth(date)],
}

/** What each instructor works in the week or month of a date. */
function workedIn(request: Request, range: keyof typeof periods, date = new Date()) {
  // The ends are moments, 00:00 of the first day and the last instant of the last one, and are cut
  // down to days here. Each period gives exactly two, hence the assertions below.
  const [from, to] = periods[range](date).map((end) => format(end, 'yyyy-MM-dd'))
  return workedBetween(request.school, from!, to!)
}

/** The instructor's next lessons, each student once. */
function nextStudents(request: Request): NextScheduledStudent[] {
  const { school } = request
  const lessons = ahead(request, ({ type, status }) => type === 'PRACTICE' && status === 'ACCEPTED')
  // Later entries replace earlier ones in a map, so the reversed list leaves each student's
  // earliest lesson. With lessons at 08:00 and 14:30, only the one at 08:00 is still the same
  // object in the filter below.
  const next = new Map(lessons.toReversed().map((lesson) => [lesson.studentId, lesson]))
  return lessons
    .filter((lesson) => next.get(lesson.studentId) === lesson)
    .slice(0, 8)
    .map(({ studentId, licenseId, start }) => {
      const student = find(school.students, studentId)
      const { id, avatar, fullName, deletedAt, quorvia, balance, availableBalance } = student
      const license = find(licenses(school), licenseId)
      // Progress is worked out for the license of this lesson, which need not be the student's
      // only one. Cutting to eight beforehand keeps this work small.
      const lessons = appointmentsFor(school, id, license.id)
      return {
        studentId: id,
        start,
        avatar,
        fullName,
        deletedAt,
        quorvia,
        balance,
        availableBalance,
        license,
        licenseProgress: progressIn(school, student, license.id, lessons),
      }
    })
}

/** The one last driven stands first. */
function drivenVehicles({ school, user }: Request): DrivenVehicle[] {
  const until = now()
  // Reads the school's whole list and therefore drops deleted lessons itself. A lesson that is
  // under way already counts as driven.
  const lessons = allAppointments(school).filter(
    ({ teacherId, start, deletedAt }) => teacherId === user.id && !deletedAt && start <= until,
  )
  // Gives an empty text for a vehicle never driven by this instructor. That sorts last in the
  // descending order below and turns into null in the answer.
  const lastStart = (vehicleId: number) =>
    lessons.reduce(
      (last, { primaryVehicleId, start }) => (primaryVehicleId === vehicleId && start > last ? start : last),
      '',
    )
  return vehicleRecords(school)
    .filter(({ teachersIds, deletedAt }) => teachersIds.includes(user.id) && !deletedAt)
    .map((vehicle) => ({ ...vehicle, start: lastStart(vehicle.id) }))
    .sort((one, other) => alphabet.compare(other.start, one.start))
    .map(({ start, ...vehicle }) => ({
      ...vehicle,
      latestAppointment: start ? { formattedStart: shown(start) } : null,
    }))
}

const ofTeachers = only(['teacher'], {
  'GET /teacher/students-stats': (request) => ({
    activeCount: countOf(request, { activityStatus: 'active' }),
    noBalanceCount: countOf(request, { activityStatus: 'active', noBalance: true }),
    withoutAppointments: countOf(request, {
      activityStatus: 'active',
      withoutAppointments: true,
      educationStatus: 'learning',
    }),
  }),
  'GET /widgets/teachers-worktime/:id': (request) => {
    // The lookups below assume that `workedBetween` has an entry for this instructor, even one
    // without any work; a missing entry would throw.
    const { id } = teacherOf(request)
    return {
      currentWeek: workedIn(request, 'week').get(id)!.totalWorkedMinutes,
      currentMonth: workedIn(request, 'month').get(id)!.totalWorkedMinutes,
    }
  },
  'GET /widgets/teacher-next-scheduled-students': nextStudents,
  'GET /vehicles/for-current-teacher': drivenVehicles,
})

/** Those whom the directory shows for the same days; who had no appointment for the longest time stands first. */
function withoutAppointments({ school, query }: Request): Counted<StudentWithoutAppointments> {
  // The widget sends a date, the directory's filter wants days: a date ten days back becomes 10.
  const noAppointmentsRange = differenceInCalendarDays(new Date(), parseISO(String(query.from)))
  const filters = { activityStatus: 'active', withoutAppointments: true, noAppointmentsRange }
  const students = foundInDirectory({ school, query: filters })
  // Holds just the students found, so the loop below can pass over all other participants with one
  // lookup per id.
  const counts = new Map(students.map(({ id }) => [id, { eventsCount: 0, lastEvent: '' }]))
  const until = now()
  for (const one of allAppointments(school))
    for (const id of one.deletedAt ? [] : idsOf(one)) {
      const known = counts.get(id)
      if (!known) continue
      // Counts appointments to come as well, whereas the last event moves only to those that have
      // begun. A student with one lesson last month and one tomorrow has a count of 2 and last
      // month's date.
      known.eventsCount++
      if (one.start > known.lastEvent && one.start <= until) known.lastEvent = one.start
    }
  // Students without any past appointment have an empty text and so come first. In the answer
  // their date becomes null, while the distance stays an empty text.
  const items = students
    .map(({ id, fullName }) => ({ id, name: fullName, ...counts.get(id)! }))
    .sort((one, other) => alphabet.compare(one.lastEvent, other.lastEvent))
    .slice(0, 10)
    .map(({ lastEvent, ...student }) => ({
      ...student,
      lastEvent: lastEvent || null,
      lastEventDistance:
        lastEvent && formatDistanceToNow(parseISO(lastEvent), { locale: de, addSuffix: true }),
    }))
  // The total counts everyone found, not just the ten listed.
  return { itemsTotal: students.length, items }
}

/** Who has registered in the last month, the latest first. */
function newStudents({ school, query }: Request): Counted<NewStudent> {
  const students = school.students
    .filter(({ createdAt, deletedAt }) => !deletedAt && createdAt > day(-30))
    .sort((one, other) => alphabet.compare(other.createdAt, one.createdAt))
  // Without `showCount` all are listed. The total below is independent of the cut.
  const items = students
    .slice(0, Number(query.showCount ?? students.length))
    .map(({ id, firstName, lastName, createdAt, selectedLicenseId, licensesIds }) => ({
      id,
      firstName,
      lastName,
      createdAt,
      selectedLicense:
        licenses(school).find((one) => one.id === (selectedLicenseId ?? licensesIds[0])) ?? null,
    }))
  return { itemsTotal: students.length, items }
}

/** What was paid and what was spent of it, a sum for each kind of booking. */
function balances({ school, query }: Request) {
  // One sum per action; the map keeps the order in which the actions first occur.
  const sums = new Map<string, number>()
  for (const { createdAt, action, moneyAmount } of movements(school)) {
    // Cut to the day so that bookings on the last day count at whatever hour they were made.
    const date = createdAt.slice(0, 10)
    if (date < String(query.from) || date > String(query.to)) continue
    sums.set(action, cents((sums.get(action) ?? 0) + moneyAmount))
  }
  // Splits by the kind of booking after summing, so an action stands on one side as a single
  // entry.
  const all = [...sums].map(([action, moneyAmount]) => ({ action, moneyAmount }))
  return { total: all.filter(isPayment), spent: all.filter((one) => !isPayment(one)) }
}

function drivingTimes(request: Request): Counted<TeacherMinutes> {
  // Anything but "month" is taken as a week.
  const range = request.query.range === 'month' ? 'month' : 'week'
  // Any day within the previous period will do, because `workedIn` widens it to the whole.
  // `subMonths` stops at the end of a shorter month, so 31 March leads to February and not back
  // into March.
  const before = range === 'month' ? subMonths(new Date(), 1) : subWeeks(new Date(), 1)
  const [current, past] = [workedIn(request, range), workedIn(request, range, before)]
  const items = request.school.teachers
    .filter(({ active, deletedAt }) => active && !deletedAt)
    .map(({ id, firstName, lastName }) => ({
      id,
      firstName,
      lastName,
      workedMinutesThisPeriod: current.get(id)!.drivingWorkedMinutes,
      workedMinutesPastPeriod: past.get(id)!.drivingWorkedMinutes,
    }))
  return { itemsTotal: items.length, items }
}

const ofTheOffice = only(['school-administrator'], {
  'GET /school/students-stats': (request) => ({
    totalCount: countOf(request, {}),
    activeCount: countOf(request, { activityStatus: 'active' }),
    noBalanceCount: countOf(request, { activityStatus: 'active', noBalance: true }),
  }),
  'GET /school/teachers-stats': ({ school }) => {
    // The total includes instructors who are inactive but not deleted, so it can be higher than
    // the active count.
    const teachers = school.teachers.filter(({ deletedAt }) => !deletedAt)
    return { totalCount: teachers.length, activeCount: teachers.filter(({ active }) => active).length }
  },
  'GET /school/registered-students': newStudents,
  'GET /school/students-balance': balances,
  'GET /widgets/students-without-appointments': withoutAppointments,
  'GET /widgets/teachers-worktime': drivingTimes,
  'GET /widgets/unpaid-students': ({ school }) => {
    // The list is cut to five, while the count still stands for all of them.
    const { items, count } = unpaidStudents(school)
    return { items: items.slice(0, 5), count }
  },
})

export const dashboard: Answers = {
  ...ofTheOffice,
  ...ofTeachers,

  'GET /widgets/upcoming-appointments': (request) => {
    // Everything that is not a request passes, time off and office work included, not lessons
    // alone.
    const isBooked = (one: Appointment) => !isRequest(one)
    // The bare date of day 7 sorts before any time on that day, so the list ends with day 6, just
    // like the seven days of the period.
    return flag(request.query.daily)
      ? upcoming(ahead(request, isBooked, day(7)), 7)
      : upcoming(ahead(request, isBooked))
  },
  'GET /widgets/upcoming-requests': (request) => upcoming(ahead(request, isRequest)),

  ...ofStudents({
    'GET /students/:id/teachers': ({ school, params }): StudentTeacher[] => {
      // The limit is counted in weeks from today: 4 gives the date in 28 days. A limit of 0 or
      // none gives no date.
      const { teachersIds } = find(school.students, params.id)
      return school.teachers
        .filter(({ id }) => teachersIds.includes(id))
        .map(({ id, fullName, bookingLimitMax, availableWorkHoursStartTime, availableWorkHoursEndTime }) => ({
          id,
          fullName,
          startTime: availableWorkHoursStartTime,
          endTime: availableWorkHoursEndTime,
          bookingLimitWeeks: bookingLimitMax,
          bookingLimitDate: bookingLimitMax ? format(parseISO(day(7 * bookingLimitMax)), 'dd.MM.yyyy') : null,
        }))
    },
  }),
}
