/*
 * Works out how far a student is in a licence and answers the progress routes with it. The
 * appointments of student and licence are picked first, then progressIn turns them into counts,
 * percentages and lists, measured against the requirement template chosen for the licence. Lessons
 * that only the student's record knows are filled in, so that counts and lists agree. Nothing is
 * stored: each call computes anew from the school's data and the current time. The exam list calls
 * progressIn too, with appointments it has grouped itself, so progressIn doesn't check whose
 * appointments it gets.
 */
import type {
  LicenseEducationProgress,
  PracticeKind,
  ProgressLesson,
  LicenseProgressRecord,
} from '../src/services/LicenseEducationProgress'
import { find, flag, isStaff, list, ofStudents } from './answers'
import { allAppointments, idsOf, type Appointment } from './appointments'
import { day, german, now } from './dates'
import { resultsIn } from './exams'
import { licenseInsights } from './license-insights'
import type { Student } from './people'
import { lessonTypes, licenses, licensesRequirements, topics } from './reference-data'
import type { School } from './school'

/** The lessons that a licence asks for: their name in the progress, in its lists and templates, and their type. */
const drives = [
  { name: 'Instructions', kind: 'instructions', type: 'lesson_type.instruction' },
  { name: 'Normals', kind: 'normals', type: 'lesson_type.normal' },
  { name: 'Overlands', kind: 'overlands', type: 'lesson_type.overland' },
  { name: 'Highways', kind: 'highways', type: 'lesson_type.highway' },
  { name: 'Nights', kind: 'nights', type: 'lesson_type.night' },
] as const

/** What the student's licence asks for, by the template that was chosen for it. */
export function requirementsOf(school: School, student: Student, licenseId: number) {
  // A student without a chosen template for this licence falls back to the school's first one, as
  // does a choice whose template is no longer in the list. This needs at least one template in the
  // school.
  const chosen = student.licensesRequirements.find((one) => one.licenseId === licenseId)
  const all = licensesRequirements(school)
  return all.find(({ id }) => id === chosen?.licenseRequirementId) ?? all[0]!
}

/** The chosen templates, with the exams that they ask for. */
export const examsRequired = (school: School, student: Student) =>
  student.licensesRequirements.map((row) => {
    const { theoryExam, practiceExam } = requirementsOf(school, student, row.licenseId)
    // This exam hangs on the licence's name alone, not on the template, unlike the other two.
    const mtlExamRequired = find(licenses(school), row.licenseId).name === 'B197'
    return { ...row, theoryExamRequired: theoryExam, practiceExamRequired: practiceExam, mtlExamRequired }
  })

/** "12.03.2025 10:00", without a formatter: exam lists ask for some hundred thousand of them. */
const startText = (start: string) => `${german(start)} ${start.slice(11, 16)}`

/**
 * Reduces an appointment to what the progress lists show. The start becomes German text here, so
 * sort before calling this, not after.
 */
const lessonOf = ({ id, teacherName, start, duration, simulatorName }: Appointment): ProgressLesson => ({
  id,
  teacherName,
  duration,
  simulatorName,
  start: startText(start),
})

const minutesOf = (lessons: { duration: number }[]) =>
  lessons.reduce((sum, { duration }) => sum + duration, 0)

/** Lessons, also begun ones. */
const lessonsIn = (minutes: number, duration: number) => Math.round((minutes / duration) * 100) / 100

/** The student's record counts lessons from before the calendar begins. They stand in no calendar, but in the lists. */
function earlierLessons(
  student: Student,
  count: number,
  duration: number,
  teacherName: string | null,
): ProgressLesson[] {
  // Ids count down from -1 so that they can't meet those of real appointments, but they start
  // again for each kind of lesson and are unique only within one list. The dates lie four days
  // apart: for student 6 the first is day(-23), the second day(-27).
  return Array.from({ length: count }, (_, index) => ({
    id: -index - 1,
    teacherName,
    start: startText(`${day(-21 - 4 * index - (student.id % 4))} 14:00`),
    duration,
  }))
}

/** The topics of a licence, each with the lessons that the student has heard since the education began. */
function theoriesIn(school: School, student: Student, licenseId: number, past: Appointment[]) {
  // Only an entry that is an object with isPresent counts as heard; a bare id in studentsIds
  // doesn't. The newest lesson comes first, which isLastVisitedTopic relies on when it looks at
  // heard[0]. Filtering has made a new array by then, so sorting leaves the caller's list as it
  // was.
  const heard = past
    .filter(({ start }) => start >= (student.educationStartedAt ?? ''))
    .filter(({ studentsIds }) =>
      studentsIds.some((one) => typeof one === 'object' && one.id === student.id && one.isPresent),
    )
    .sort((one, other) => other.start.localeCompare(one.start))
  // Topics without a heard lesson stay in the list with empty appointments. No topic is marked as
  // the last visited one when nothing was heard or when the latest lesson had a topic outside this
  // licence.
  return topics(school)
    .filter(({ licensesIds }) => licensesIds.includes(licenseId))
    .map(({ id, orderIndex, title, type }) => ({
      id,
      orderIndex,
      name: title,
      type,
      appointments: heard.filter(({ theoryTopicId }) => theoryTopicId === id).map(lessonOf),
      isLastVisitedTopic: heard[0]?.theoryTopicId === id,
    }))
}

/**
 * How far a student is in a licence, from the own appointments that belong to it. Booked lessons come on top when they are
 * asked for.
 */
export function progressIn(
  school: School,
  student: Student,
  licenseId: number,
  own: Appointment[],
  withBooked = false,
) {
  // The time is taken once, so that all lists below split past from booked at the same moment.
  const moment = now()
  const past = own.filter(({ start }) => start <= moment)
  // Booked lessons are let in here only; theory, simulators and exam attempts below keep to the
  // past. Lessons with another status than ACCEPTED count in neither case.
  const driven = (withBooked ? own : past).filter(({ status }) => status === 'ACCEPTED')
  const template = requirementsOf(school, student, licenseId)
  const { forPractice, requiredMtl } = find(licenses(school), licenseId)
  const recorded = student.progress.find(({ id }) => id === licenseId)?.pivot
  const teacherName = school.teachers.find(({ id }) => id === student.teachersIds[0])?.fullName ?? null

  const { record } = school
  // A missing duration and one of 0 both become 45, which also keeps lessonsIn from dividing by
  // zero.
  const normalLessonDuration = record.normalLessonDuration || 45
  const specialLessonDuration = record.specialLessonDuration || 45
  const counts: LicenseProgressRecord = { licenseId }
  const practices: Partial<Record<PracticeKind, ProgressLesson[]>> = {}
  // Sums over all kinds of lessons; practiceProgress is their ratio.
  let [is, should] = [0, 0]
  for (const { name, kind, type } of drives) {
    const { id, group } = lessonTypes(school).find((one) => one.name === type)!
    const duration = group === 'special' ? specialLessonDuration : normalLessonDuration
    const lessons = driven.filter(({ lessonTypeId }) => lessonTypeId === id)
    // What the calendar held from the beginning, the record counts too.
    const known = lessons.filter(({ createdAt }) => createdAt! < day(0))
    // Only the surplus of the record over the calendar is added, or lessons would count twice.
    // With 12 recorded and 450 minutes known at 45 each, 10 are known and 2 are missing. A begun
    // lesson is rounded down, and a calendar that holds more than the record gives 0.
    const missing = Math.max(
      0,
      (recorded?.[`practice${name}Is`] ?? 0) - Math.floor(lessonsIn(minutesOf(known), duration)),
    )
    // Minutes are summed before they become lessons, so two drives of 60 minutes count as 2.67
    // lessons of 45, not as 2.
    const minutes = minutesOf(lessons) + missing * duration
    practices[kind] = [...lessons.map(lessonOf), ...earlierLessons(student, missing, duration, teacherName)]
    counts[`practice${name}Is`] = lessonsIn(minutes, duration)
    counts[`practice${name}InMinutes`] = minutes
    // A licence that isn't for practice asks for no lessons, whatever its template says.
    const asked = forPractice ? template[kind] : 0
    counts[`practice${name}Should`] = asked
    // Capped per kind, so that extra lessons of one kind can't make up for another. With 7 of 5
    // overlands and 2 of 4 highways, 5 + 2 of 9 are done, which is 78 percent.
    is += Math.min(lessonsIn(minutes, duration), asked)
    should += asked
  }
  // These lessons also stand in the list of their own kind when it is one of drives. They add
  // nothing to is and should.
  const manual = driven.filter(({ isManualLesson }) => isManualLesson)
  // Takes from past, so booked simulator lessons don't appear even when the caller asks for booked
  // ones.
  const ofSimulator = (name: string) => {
    const { id } = lessonTypes(school).find((one) => one.name === `lesson_type.${name}`)!
    return past.filter(({ lessonTypeId }) => lessonTypeId === id).map(lessonOf)
  }
  Object.assign(practices, {
    manualLessons: manual.map(lessonOf),
    simulators: ofSimulator('simulator'),
    vrs: ofSimulator('vr'),
  })

  const heard = theoriesIn(school, student, licenseId, past)
  const [normals, specials] = ['basic', 'special'].map((type) => heard.filter((topic) => topic.type === type))
  // Counts topics, not lessons: one that was heard twice counts once.
  const theoriesNormalsIs = normals!.filter(({ appointments }) => appointments.length).length
  const theoriesSpecialsIs = specials!.filter(({ appointments }) => appointments.length).length
  const { basicTheories, specialTheories } = template
  const theories = basicTheories + specialTheories
  // Capped per type like the drives. With 13 topics heard of 12 basic ones and 1 of 2 special
  // ones, 12 + 1 of 14 are attended, which is 93 percent.
  const attended = Math.min(theoriesNormalsIs, basicTheories) + Math.min(theoriesSpecialsIs, specialTheories)

  // Nothing asked for gives 100 instead of a division by zero. That 100 would lift the total, so
  // halves uses the other part twice: with no practice asked for and theory at 60, the total is
  // 60, not 80.
  const percent = (done: number, asked: number) => (asked ? Math.round((done / asked) * 100) : 100)
  const practiceProgress = percent(is, should)
  const theoryProgress = percent(attended, theories)
  // What isn't asked for is no half of the way.
  const halves = [should ? practiceProgress : theoryProgress, theories ? theoryProgress : practiceProgress]
  // Every exam appointment that has begun is an attempt, whatever its result. For theory, one more
  // is added when the student's own data lists an exam for this licence.
  const attempts = (type: string) => past.filter((one) => one.type === type && one.group === 'exam').length
  return {
    ...counts,
    practiceRequiredMTLsIs: lessonsIn(minutesOf(manual), normalLessonDuration),
    practiceRequiredMTLsShould: requiredMtl ?? 0,
    practiceSimulatorsIs: practices.simulators!.length,
    practiceVRsIs: practices.vrs!.length,
    theoriesNormalsIs,
    theoriesNormalsShould: basicTheories,
    theoriesSpecialsIs,
    theoriesSpecialsShould: specialTheories,
    theoryProgress,
    practiceProgress,
    totalProgress: Math.round((halves[0]! + halves[1]!) / 2),
    normalLessonDuration,
    specialLessonDuration,
    examResults: {
      ...resultsIn(school, student, licenseId),
      theoryExamsCount: attempts('THEORY') + Number(student.licensesIdsWithTheoryExam.includes(licenseId)),
      practiceExamsCount: attempts('PRACTICE'),
    },
    hasInsights: student.licensesWithInsightsTemplate.some((one) => one.licenseId === licenseId),
    theoryTopics: { normals: normals!, specials: specials! },
    practices,
  }
}

/** The appointments of a student that belong to a licence, theory lessons among them. */
export const appointmentsFor = (school: School, studentId: number, licenseId: number) =>
  allAppointments(school).filter(
    (one) =>
      !one.deletedAt && (!one.licenseId || one.licenseId === licenseId) && idsOf(one).includes(studentId),
  )

/**
 * The list route leaves out the long lists unless they are asked for; the route for one licence
 * sends them and adds the insights.
 */
export const educationProgress = ofStudents({
  'GET /students/:id/licenses/progress': ({ school, params, query }) => {
    const student = find(school.students, params.id)
    const asked = query.licenses ? list(Number)(query.licenses) : student.licensesIds
    return asked.map((id) => {
      const own = appointmentsFor(school, student.id, id)
      // The lists are taken out here and put back only for extended, since they make up most of
      // the answer.
      const { theoryTopics, practices, ...progress } = progressIn(
        school,
        student,
        id,
        own,
        flag(query.withFutureAppointments),
      )
      return flag(query.extended) ? { ...progress, theoryTopics, practices } : progress
    })
  },
  'GET /students/:id/licenses/:licenseId/progress': (request): LicenseEducationProgress => {
    const { school, params } = request
    const student = find(school.students, params.id)
    // Searches only the licences that the student has, so another licence of the school isn't
    // found here.
    const { id } = find(
      licenses(school).filter((one) => student.licensesIds.includes(one.id)),
      params.licenseId,
    )
    const insights = licenseInsights(school, student, id, isStaff(request))
    return {
      ...progressIn(school, student, id, appointmentsFor(school, student.id, id)),
      insightsTemplateId: insights?.insightsTemplateId ?? null,
      insightsAverageScore: insights?.averageScore ?? 0,
      insightsOverallProgress: insights?.overallProgress ?? 0,
    }
  },
})
