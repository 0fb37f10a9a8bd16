/*
 * Makes up a school's appointments and decides which of them a request gets to see. The sample
 * list comes from one dice handed down through the helpers, whose partial fields are laid over
 * `blank`; four weeks around today come first, then older theory, then cancelled lessons. Reading
 * goes through `visibleTo`, which refreshes the evaluation flag on the stored objects and then
 * makes a view for a student or for staff. Times are text in the fixed order year to second, so
 * comparing strings compares moments.
 */
import { addMinutes, getISODay, parseISO, subDays } from 'date-fns'
import type { AppointmentEntity, Sent } from '../src/entities'
import type { AppointmentType, Participant, PracticeStatus } from '../src/entities/AppointmentEntity'
import { isHoliday, regionsOf } from '../src/helpers/PublicHolidays'
import { find, isStaff, only, samples, type Request } from './answers'
import { day, now, timeOf } from './dates'
import { dice, inTurn, type Dice, type Student, type Teacher } from './people'
import { pdf } from './pdf'
import { lessonTypes, offices, topics, vehicles } from './reference-data'
import type { School } from './school'

/** What every appointment has; each type fills its own part. */
export const blank = {
  id: 0,
  type: 'PRACTICE' as AppointmentType,
  /** "yyyy-MM-dd HH:mm:ss" */
  start: '',
  duration: 90,
  lessonDuration: null as number | null,
  lessonsAmount: null as number | null,
  teacherId: null as number | null,
  teacherName: null as string | null,
  studentId: null as number | null,
  studentsIds: [] as Participant[],
  studentName: '',
  lessonTypeId: null as number | null,
  group: null as string | null,
  isManualLesson: false,
  status: null as PracticeStatus | null,
  licenseId: null as number | null,
  allowedLicenses: [] as number[],
  notificationLicenses: [] as number[],
  hasMultipleRequestsAllowed: false,
  isRequested: false,
  primaryVehicleId: null as number | null,
  secondaryVehicleId: null as number | null,
  hasSignature: false,
  roomSize: 0,
  theoryTopicId: null as string | null,
  simulatorName: null as string | null,
  officeId: null as number | null,
  specialName: null as string | null,
  specialType: null as 'STANDARD' | 'PRETEST' | 'OFFICE' | null,
  isWorkTime: false,
  meetingPlace: null as string | null,
  notes: '',
  deletedAt: null as string | null,
  deletedBy: null as string | null,
  evaluation: null as { id: number; isPublished: boolean } | null,
  /** From its beginning on; set whenever somebody looks. */
  isAvailableForEvaluation: false,
  createdAt: null as string | null,
  createdBy: null as string | null,
  boughtAt: null as string | null,
  /** The price list that the lesson was charged by. */
  priceCategoryId: null as number | null,
  /** Euros. */
  cost: 0,
  refundedAmount: 0,
}

/**
 * Taken from the value above, so a new field needs its default there and nowhere else; the casts
 * in it widen null and empty lists to what they may hold later.
 */
export type Appointment = typeof blank

/**
 * Gives the two fields that tie an appointment to its lesson type, ready to be spread. The name
 * must exist in the reference data: for an unknown one, `find` gives undefined and the
 * destructuring throws.
 */
const typeNamed = (school: School, name: string) => {
  const { id, group } = lessonTypes(school).find((type) => type.name === `lesson_type.${name}`)!
  return { lessonTypeId: id, group }
}

/** Most lessons are normal ones. */
const lessonNames = ['normal', 'normal', 'normal', 'normal', 'overland', 'highway', 'night', 'instruction']

/** Two weeks before the lesson or more. The last ones of the calendar were booked in these days. */
const bookedAt = (start: string, { id }: Teacher) =>
  timeOf(subDays(parseISO(start), 21 - getISODay(new Date()) + (id % 7)))

/**
 * Fills in a driving lesson with one of the instructor's active students. Type, start and the 90
 * minutes are not set here; they come from `blank` and from the caller.
 */
function drive(school: School, teacher: Teacher, start: string, roll: Dice): Partial<Appointment> {
  const id = inTurn(teacher.activeStudentsIds, roll(teacher.activeStudentsIds.length))
  // The student with id 1 is taken from index 0, so the list must be in the order of ids,
  // beginning at 1 and without gaps.
  const student = inTurn(school.students, id - 1)
  // The border is midnight, not the present moment: a lesson of this morning does not count as
  // past here and gets neither a signature nor the chance of being an exam.
  const isPast = start < `${day(0)} 00:00:00`
  // The dice is asked for past lessons alone, because `&&` stops before it for the others. The
  // number of rolls therefore depends on the day on which the list is made.
  const isExam = isPast && roll(40) === 0
  // On a Sunday, ISO day 7, an instructor with id 3 gives 21 - 7 + 3 = 17 days before the lesson.
  // Over all weekdays and ids the distance runs from 14 to 26 days.
  const createdAt = bookedAt(start, teacher)
  // A zero is the rare case: 0 of 25 makes a past lesson missed, 0 of 10 leaves a later one
  // requested. A requested lesson has not been bought, so it keeps the cost of 0 and the empty
  // `boughtAt` from `blank`.
  const status = isPast ? (roll(25) ? 'ACCEPTED' : 'MISSED') : roll(10) ? 'ACCEPTED' : 'REQUESTED'
  return {
    ...typeNamed(school, isExam ? 'exam' : inTurn(lessonNames, roll(lessonNames.length))),
    lessonDuration: teacher.lessonDuration,
    lessonsAmount: 2,
    studentId: id,
    studentsIds: [id],
    studentName: student.fullName,
    status,
    licenseId: 1,
    primaryVehicleId: teacher.vehiclesIds[0],
    meetingPlace: roll(2) ? 'Hafenstraße 12, 20359 Hamburg' : `${student.street} ${student.houseNr}`,
    hasSignature: isPast && status === 'ACCEPTED',
    createdAt,
    ...(status !== 'REQUESTED' && { boughtAt: createdAt, cost: 130 }),
  }
}

/**
 * One roll of 20 picks what fills the slot: 0 is time off, 1 is office work, 2 and 3 are
 * placeholders, and the rest are driving lessons.
 */
function hourOf(school: School, teacher: Teacher, start: string, roll: Dice): Partial<Appointment> {
  const chance = roll(20)
  if (chance === 0) return { type: 'OFFTIME', notes: 'Arzttermin' }
  if (chance === 1)
    return { type: 'SPECIAL', specialType: 'OFFICE', specialName: 'Büro', isWorkTime: true, officeId: 1 }
  // Placeholders are offered from tomorrow on. A 2 or 3 rolled for an earlier slot falls through
  // to a driving lesson, so no unclaimed offer lies in the past.
  if (chance < 4 && start > `${day(1)} 00:00:00`)
    return { type: 'PLACEHOLDER', allowedLicenses: [1, 2], meetingPlace: 'Hafenstraße 12, 20359 Hamburg' }
  return drive(school, teacher, start, roll)
}

/**
 * Takes up half of a 90-minute slot, since its 45 replaces the duration from `blank`.
 */
const pause = (roll: Dice): Partial<Appointment> =>
  roll(2)
    ? { type: 'OFFTIME', notes: 'Pause', duration: 45 }
    : { type: 'PLACEHOLDER', allowedLicenses: [1, 2], duration: 45 }

/** Theory on Monday and Wednesday evenings in every office, each time the next topic. */
function theory(school: School, start: string, officeId: number, lesson: number): Partial<Appointment> {
  // Topic, instructor and participants all derive from the lesson number, and the last two from
  // the office as well, so theory needs no dice and leaves the sequence of rolls alone.
  const topic = inTurn(topics(school), lesson)
  const teacher = inTurn(school.teachers, lesson + officeId)
  // Lesson 2 in office 1 takes students 3, 12, 21 and so on. The cut at twelve stays below the
  // room size of 20, so these lessons still have seats for others to join.
  const participants = school.students
    .filter(({ id, deletedAt }) => !deletedAt && id % 9 === (lesson + officeId) % 9)
    .slice(0, 12)
  // Decides attendance: everybody counts as present in a lesson before today and as absent in one
  // from today on.
  const isPast = start < `${day(0)} 00:00:00`
  return {
    ...typeNamed(school, 'theory_lesson'),
    type: 'THEORY',
    start,
    teacherId: teacher.id,
    teacherName: teacher.fullName,
    officeId,
    roomSize: 20,
    theoryTopicId: topic.id,
    allowedLicenses: topic.licensesIds,
    studentsIds: participants.map(({ id }) => ({ id, isPresent: isPast, wasScannedWithQR: false })),
  }
}

/**
 * The starts lie at least 90 minutes apart, the default duration, so one instructor's slots never
 * overlap. The last ends at 19:00, just as the evening theory begins.
 */
const hours = ['08:00', '09:30', '11:00', '13:00', '14:30', '16:00', '17:30']

/** From last Monday's week to the week after next some four lessons a day for each instructor; before that, theory alone. */
export const allAppointments = samples((school): Appointment[] => {
  const roll = dice(7)
  const regions = regionsOf(school.record.regions)
  // The distance from today back to this week's Monday. JavaScript counts Sunday as 0, so adding 6
  // turns the week round: a Wednesday gives (3 + 6) % 7 = 2 and thus -2, a Sunday -6.
  const monday = -((new Date().getDay() + 6) % 7)
  const appointments: Appointment[] = []
  // Later spreads win, and the id comes last so that no fields can replace it; ids run from 1 in
  // the order of booking. The copy of `blank` is shallow: appointments without lists of their own
  // share its empty arrays, so assign a new list instead of pushing into one.
  const book = (fields: Partial<Appointment>) =>
    appointments.push({ ...blank, createdAt: `${day(-20)} 09:00:00`, ...fields, id: appointments.length + 1 })

  // Distance 0 is the Monday of last week and 27 the Sunday of the week after next. Since the
  // count starts on a Monday, the remainder by 7 is the weekday, with 0 for Monday.
  for (let distance = 0; distance < 28; distance++) {
    const weekDay = distance % 7
    const date = day(monday - 7 + distance)
    if (isHoliday(date, regions)) continue
    for (const teacher of school.teachers)
      for (const hour of hours) {
        const start = `${date} ${hour}:00`
        const { id: teacherId, fullName: teacherName } = teacher
        // Rolled anew for each slot. With seven slots, 6 of 10 comes to about 4.2 a day and 7 of
        // 10 to about 4.9. What remains is left free, except in a large school, where a pause
        // fills it.
        const isDriving = roll(10) < (school.size === 'large' ? 7 : 6)
        if (isDriving) book({ start, teacherId, teacherName, ...hourOf(school, teacher, start, roll) })
        else if (school.size === 'large') book({ start, teacherId, teacherName, ...pause(roll) })
      }
    if (weekDay === 0 || weekDay === 2)
      for (const { id } of offices(school)) book(theory(school, `${date} 19:00:00`, id, distance))
    // Friday. This simulator hour has neither a student nor an instructor, so it can be offered to
    // whoever looks.
    if (weekDay === 4)
      book({
        ...typeNamed(school, 'simulator'),
        type: 'SIMULATOR',
        start: `${date} 15:00:00`,
        duration: 60,
        officeId: 1,
        simulatorName: 'Simulator 1',
        allowedLicenses: [1, 2],
      })
  }
  // Of the two who have driven all, one has a date for the exam.
  const last = appointments.find(
    ({ start, status, studentId }) => start > day(2) && status === 'ACCEPTED' && studentId === 30,
  )
  // If student 30 has no such lesson, the fields go into a throwaway object and nothing changes.
  // Otherwise the lesson type and group are replaced in place, and time, instructor and payment
  // stay.
  Object.assign(last ?? {}, typeNamed(school, 'exam'))
  // Of three driven lessons, two have an evaluation; some are drafts.
  for (const one of appointments)
    if (one.hasSignature && one.id % 3) one.evaluation = { id: one.id, isPublished: one.id % 9 !== 1 }
  // Attendance lists are asked for long after the lessons.
  const courses = school.size === 'large' ? 12 : 3
  // Age 1 is the day before the first Monday of the loop above, so the two stretches never book
  // the same day.
  for (let age = 1; age <= 350; age++) {
    const date = day(monday - 7 - age)
    if (age % 7 === 2 || isHoliday(date, regions)) continue
    for (let course = 1; course <= courses; course++) {
      const start = `${date} ${course % 2 ? '17:00' : '19:00'}:00`
      // The course number goes in as the office so that parallel courses differ in instructor and
      // participants. The real office is put over it afterwards, which is why it must follow the
      // spread: odd courses land in office 2 at 17:00, even ones in office 1 at 19:00.
      book({ ...theory(school, start, course, age), officeId: 1 + (course % 2) })
    }
  }
  // Every day somebody calls off a lesson of the day after tomorrow.
  const cancellations = school.size === 'large' ? 3000 : 60
  // Spread over 60 days, 60 cancellations make one a day and 3000 make 50.
  for (let count = 1; count <= cancellations; count++) {
    const { id: teacherId, fullName: teacherName, activeStudentsIds } = inTurn(school.teachers, count)
    const student = inTurn(school.students, inTurn(activeStudentsIds, count) - 1)
    // Age 0 is a lesson in two days that was called off yesterday, age 59 one that lay 57 days
    // back. The day of deletion is before today in every case, so the fixed 10:15 is never still
    // to come.
    const age = count % 60
    book({
      ...typeNamed(school, inTurn(lessonNames, count)),
      start: `${day(2 - age)} 07:00:00`,
      duration: 45,
      status: 'ACCEPTED',
      licenseId: 1,
      cost: 65,
      teacherId,
      teacherName,
      studentId: student.id,
      studentsIds: [student.id],
      studentName: student.fullName,
      deletedAt: `${day(-age - 1)} 10:15:00`,
      deletedBy: teacherName,
    })
  }
  // The check against the entity leaves the element type as it is. `control.ts` empties this list
  // in place for a school that begins without appointments.
  return appointments satisfies Sent<typeof AppointmentEntity>[]
})

/**
 * A lesson from 17:30 with 90 minutes ends at 19:00 of the same day, in the same text form as
 * `start`, so the two can be compared.
 */
export const endOf = ({ start, duration }: Appointment) => timeOf(addMinutes(parseISO(start), duration))

/** Only these can be evaluated. */
export const isDriven = ({ type, status, start }: Appointment, moment = now()) =>
  type === 'PRACTICE' && status === 'ACCEPTED' && start < moment

/**
 * Driving lessons list their students as plain numbers, theory lessons as objects with attendance;
 * whoever compares students has to go through here.
 */
export const idOf = (participant: Participant) =>
  typeof participant === 'number' ? participant : participant.id

export const idsOf = ({ studentsIds }: Appointment) => studentsIds.map(idOf)

/** Of the lessons of others, students learn only when their instructors have no time. */
const taken = ({ id, type, start, duration, teacherId, group }: Appointment): Appointment => ({
  ...blank,
  id,
  type,
  start,
  duration,
  teacherId,
  group,
})

/** A lesson without a room size has a seat for everybody. */
export const hasFreeSeats = ({ roomSize, studentsIds }: Appointment) =>
  !roomSize || studentsIds.length < roomSize

/** An appointment as a student sees it, if at all. */
function shownTo({ id, teachersIds, licensesIds }: Student, one: Appointment, isHidingOthers: boolean) {
  // Taking part comes before all other rules: students see their own appointments in full, even
  // when the room is full or the instructor hides the rest.
  const isMine = idsOf(one).includes(id)
  // In this copy a request means the student's own. Whether somebody else has asked must therefore
  // be read from `one`, as the placeholder case does.
  const shown = { ...one, isSubscribed: isMine, isRequested: isMine && one.type === 'PLACEHOLDER' }
  if (isMine) return shown
  const isOwnTeacher = teachersIds.includes(one.teacherId!)
  // False for an empty list of licenses. Placeholders treat that as open to everybody, whereas a
  // theory lesson without licenses stays hidden.
  const isFitting = one.allowedLicenses.some((license) => licensesIds.includes(license))
  // Each case ends in an appointment or in false, and `visibleTo` turns false into nothing.
  switch (one.type) {
    case 'PLACEHOLDER':
      return (
        isOwnTeacher &&
        (isFitting || !one.allowedLicenses.length) &&
        (!one.isRequested || one.hasMultipleRequestsAllowed) &&
        shown
      )
    case 'THEORY':
      return one.group === 'lesson' && isFitting && hasFreeSeats(one) && shown
    // Offered until the first student is in it, whatever the student's licenses or instructors.
    case 'SIMULATOR':
      return !one.studentsIds.length && shown
    // Driving lessons, time off and special appointments of others end here, stripped down to the
    // time that is taken.
    default:
      return isOwnTeacher && !isHidingOthers && one.specialType !== 'PRETEST' && taken(one)
  }
}

/** For staff, a simulator is booked once it has a student. */
export const shownToStaff = (one: Appointment) =>
  one.type === 'SIMULATOR' ? { ...one, isSubscribed: one.studentsIds.length > 0 } : one

/**
 * A new array, but the same objects: what is written to one of them stays in the school's list.
 */
const stored = (school: School) => allAppointments(school).filter(({ deletedAt }) => !deletedAt)

/** Administrators see the school, instructors their own appointments, students theirs and what they may join. */
export function visibleTo(request: Request, appointments = stored(request.school)): Appointment[] {
  // The default list leaves out deleted appointments. A list handed in by the caller is taken as
  // it is.
  const { school, user, studentId } = request
  const moment = now()
  // Has to run before the views are made, because they are copies and would carry the old flag.
  // One moment serves for the whole list.
  for (const one of appointments) one.isAvailableForEvaluation = isDriven(one, moment)
  if (studentId !== undefined) {
    const student = find(school.students, studentId)
    // Only instructors who take nothing but placeholders can keep their taken times to themselves.
    const hiding = school.teachers
      .filter((one) => one.onlyPlaceholdersBooking && !one.showStudentsAllTeachersEvents)
      .map(({ id }) => id)
    return appointments.flatMap((one) => shownTo(student, one, hiding.includes(one.teacherId!)) || [])
  }
  // Whoever is neither a student nor staff gets an empty list instead of an error.
  const all = isStaff(request) ? appointments.map(shownToStaff) : []
  return user.type === 'teacher' ? all.filter(({ teacherId }) => teacherId === user.id) : all
}

export const appointments = only(['school-administrator'], {
  'GET /school/vehicles/daily-schedule-pdf': ({ school, query }) => {
    // Compares the beginning of the text, so the date must be written "yyyy-MM-dd". Without a date
    // nothing matches, and the plan shows the vehicles with no drives under them.
    const drives = stored(school).filter(({ start }) => start.startsWith(String(query.date)))
    // Vehicles without a drive on that day keep their heading. The time is cut out of the start:
    // "2030-01-07 08:00:00" gives "08:00".
    const lines = vehicles(school).flatMap(({ id, name, licensePlate }) => [
      '',
      `${name} (${licensePlate})`,
      ...drives
        .filter(({ primaryVehicleId }) => primaryVehicleId === id)
        .map(
          ({ start, teacherName, studentName }) => `${start.slice(11, 16)}  ${teacherName}, ${studentName}`,
        ),
    ])
    return pdf(`Fahrzeugplan ${String(query.date)}`, lines)
  },
})
