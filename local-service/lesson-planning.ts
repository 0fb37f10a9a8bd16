import { addMinutes, format, parseISO } from 'date-fns'
import { find, flag, only } from './answers'
import { allAppointments, idsOf, type Appointment } from './appointments'
import type { Student } from './people'
import { lessonTypes, licensesRequirements, topics, vehicles } from './reference-data'
import type { School } from './school'

const list = (value: unknown) => [value ?? []].flat()

const kinds: Record<string, string> = {
  normal: 'Normals',
  overland: 'Overlands',
  highway: 'Highways',
  night: 'Nights',
  instruction: 'Instructions',
}

/** What the student's licence asks for, by the template that was chosen for it. */
export function requirementsOf(school: School, student: Student, licenseId: number) {
  const chosen = student.licensesRequirements.find((one) => one.licenseId === licenseId)
  const all = licensesRequirements(school)
  return all.find(({ id }) => id === chosen?.licenseRequirementId) ?? all[0]!
}

/** Exams passed and tried. A student who came with a passed theory exam has no appointment for it. */
function examResults(student: Student, licenseId: number, own: Appointment[]) {
  const passed = student.progress.find(({ id }) => id === licenseId)?.pivot as
    Record<string, string | null> | undefined
  const attempts = (type: string) => own.filter((one) => one.type === type && one.group === 'exam').length
  const cameWithTheory = student.licensesIdsWithTheoryExam.includes(licenseId)
  return {
    theoryExamPassedAt: passed?.theory_exam_passed_at ?? (cameWithTheory ? student.createdAt : null),
    theoryExamsCount: attempts('THEORY') + Number(cameWithTheory),
    practiceExamPassedAt: passed?.practice_exam_passed_at ?? null,
    practiceExamsCount: attempts('PRACTICE'),
  }
}

/** Different topics that the student has heard. */
function theories(school: School, studentId: number, own: Appointment[]) {
  const heard = own.filter(({ studentsIds }) =>
    studentsIds.some((one) => typeof one === 'object' && one.id === studentId && one.isPresent),
  )
  const ids = new Set(heard.map(({ theoryTopicId }) => theoryTopicId))
  const count = (type: string) =>
    topics(school).filter((topic) => topic.type === type && ids.has(topic.id)).length
  return { theoriesNormalsIs: count('basic'), theoriesSpecialsIs: count('special') }
}

/**
 * How far a student is in a licence, from the own appointments that belong to it. The student's record counts the lessons
 * until now; booked ones come on top when they are asked for.
 */
export function progressIn(
  school: School,
  student: Student,
  licenseId: number,
  own: Appointment[],
  withBooked = false,
) {
  const driven = student.progress.find(({ id }) => id === licenseId)?.pivot
  const counts: Record<string, number> = { specialLessonDuration: 45, ...driven }
  const now = format(new Date(), 'yyyy-MM-dd HH:mm:ss')
  const booked = withBooked ? own.filter((one) => one.start > now && one.status === 'ACCEPTED') : []
  for (const [name, kind] of Object.entries(kinds)) {
    const type = lessonTypes(school).find((one) => one.name === `lesson_type.${name}`)
    const minutes = booked
      .filter(({ lessonTypeId }) => lessonTypeId === type?.id)
      .reduce((sum, { duration }) => sum + duration, 0)
    const lessons = (counts[`practice${kind}Is`] ?? 0) + Math.floor(minutes / 45)
    Object.assign(counts, { [`practice${kind}Is`]: lessons, [`practice${kind}InMinutes`]: lessons * 45 })
  }
  const { basicTheories, specialTheories } = requirementsOf(school, student, licenseId)
  const heard = theories(school, student.id, own)
  const should = basicTheories + specialTheories
  const is =
    Math.min(heard.theoriesNormalsIs, basicTheories) + Math.min(heard.theoriesSpecialsIs, specialTheories)
  const practiceProgress = counts.practiceProgress ?? 0
  const theoryProgress = should ? Math.round((is / should) * 100) : 100
  return {
    licenseId,
    ...counts,
    ...heard,
    theoriesNormalsShould: basicTheories,
    theoriesSpecialsShould: specialTheories,
    practiceProgress,
    theoryProgress,
    totalProgress: Math.round((practiceProgress + theoryProgress) / 2),
    examResults: examResults(
      student,
      licenseId,
      own.filter(({ start }) => start <= now),
    ),
  }
}

/** The appointments of a student that belong to a licence, theory lessons among them. */
export const appointmentsFor = (school: School, studentId: number, licenseId: number) =>
  allAppointments(school).filter(
    (one) =>
      !one.deletedAt && (!one.licenseId || one.licenseId === licenseId) && idsOf(one).includes(studentId),
  )

/** What staff ask while they plan a lesson. */
export const lessonPlanning = only(['school-administrator', 'teacher'], {
  'GET /students/:id/licenses/progress': ({ school, params, query }) => {
    const student = find(school.students, params.id)
    const asked = query.licenses ? list(query.licenses).map(Number) : student.licensesIds
    return asked.map((id) =>
      progressIn(
        school,
        student,
        id,
        appointmentsFor(school, student.id, id),
        flag(query.withFutureAppointments),
      ),
    )
  },

  'GET /vehicles/available-status': ({ school, query }) => {
    const { from = '', to = '', exceptAppointmentId } = query as Record<string, string | undefined>
    const licenses = list(query.licenses).map(Number)
    return vehicles(school)
      .filter(({ deletedAt }) => !deletedAt)
      .filter(({ licensesIds }) => licenses.every((id) => licensesIds.includes(id)))
      .map(({ id }) => {
        const holder = allAppointments(school).find((one) => {
          const end = format(addMinutes(parseISO(one.start), one.duration), 'yyyy-MM-dd HH:mm')
          const isOther = !one.deletedAt && one.id !== Number(exceptAppointmentId)
          const isDriven = one.primaryVehicleId === id || one.secondaryVehicleId === id
          return isOther && isDriven && one.start.slice(0, 16) < to && from < end
        })
        if (!holder) return { id, isAvailable: true }
        const end = format(addMinutes(parseISO(holder.start), holder.duration), 'yyyy-MM-dd HH:mm:ss')
        return { id, isAvailable: false, reason: 'overlap', teacherId: holder.teacherId, end }
      })
  },
})
