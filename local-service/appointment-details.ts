import type { AppointmentDetails, AppointmentStudent } from '../src/services/AppointmentsApi'
import { find, only, type Request } from './answers'
import { idOf, type Appointment } from './appointments'
import { lessonTypes, licenses, offices, topics, vehicles } from './reference-data'
import type { School } from './school'

/** These are not archived: there is nothing to restore. */
export const isDeletedForGood = ({ type, status }: Appointment) =>
  type === 'OFFTIME' || type === 'PLACEHOLDER' || (type === 'PRACTICE' && status === 'REQUESTED')

/** The exams that a student has passed for a licence, with the appointments. */
function examsOf(school: School, studentId: unknown, licenseId: unknown) {
  const licence = find(school.students, studentId).progress.find(({ id }) => id === Number(licenseId))
  return (licence?.pivot ?? {}) as Record<string, number | string | null | undefined>
}

const examTypes = ['theory_exam', 'practice_exam', 'mtl_exam']

/** As its own page shows it: with names in place of ids. Students see of the others nothing. */
export function detailsOf(
  { school, studentId }: Request,
  one: Appointment,
): Omit<AppointmentDetails, 'cost'> {
  const licenseNames = (ids: number[]) =>
    licenses(school)
      .filter(({ id }) => ids.includes(id))
      .map(({ name }) => name)
  const vehicleName = (id: number | null) => {
    const vehicle = vehicles(school).find((candidate) => candidate.id === id)
    return vehicle ? `${vehicle.make} ${vehicle.model} (${vehicle.licensePlate})` : null
  }
  const topic = topics(school).find(({ id }) => id === one.theoryTopicId)

  const students = one.studentsIds
    .filter((participant) => studentId === undefined || idOf(participant) === studentId)
    .map((participant): AppointmentStudent => {
      const { id, fullName, avatar, licensesIds, deletedAt, priceCategoryId } = find(
        school.students,
        idOf(participant),
      )
      const { licenseId = one.licenseId, isPresent = false } =
        typeof participant === 'number' ? {} : participant
      const exams = examsOf(school, id, one.licenseId)
      return {
        ...{ id, name: fullName, avatar, licensesIds, isPresent, priceCategoryId },
        chosenLicense: licenseNames([licenseId ?? 0])[0] ?? null,
        passedExam: examTypes.some((type) => exams[`${type}_event_id`] === one.id),
        isExamRequired: true,
        isDeleted: Boolean(deletedAt),
        priceCategoryUsed: one.priceCategoryId ? { id: one.priceCategoryId } : null,
      }
    })

  return {
    ...one,
    students: one.deletedAt && isDeletedForGood(one) ? [] : students,
    lessonType: lessonTypes(school).find(({ id }) => id === one.lessonTypeId)?.name ?? null,
    license: licenseNames([one.licenseId ?? 0])[0] ?? null,
    allowedLicenses: licenseNames(one.allowedLicenses),
    theoryTopic: topic ? `${topic.orderIndex}. ${topic.title}` : null,
    office: offices(school).find(({ id }) => id === one.officeId)?.name ?? null,
    primaryVehicle: vehicleName(one.primaryVehicleId),
    secondaryVehicle: vehicleName(one.secondaryVehicleId),
    refundedAmount: one.refundedAmount.toFixed(2),
    isTrashed: Boolean(one.deletedAt),
  }
}

export const exams = only(['school-administrator', 'teacher'], {
  'GET /students/:id/exam-results': ({ school, params, query }) => {
    const passed = examsOf(school, params.id, query.license)
    return Object.fromEntries(
      examTypes.flatMap((type) => {
        const name = type.replace('_exam', 'Exam')
        return [
          [`${name}EventId`, passed[`${type}_event_id`] ?? null],
          [`${name}PassedAt`, passed[`${type}_passed_at`] ?? null],
        ]
      }),
    )
  },
  'PUT /students/:id/exam-results': ({ school, params, body }) => {
    const type = String(body.educationType)
    Object.assign(examsOf(school, params.id, body.licenseId), {
      [`${type}_event_id`]: body.eventId,
      [`${type}_passed_at`]: body.passedAt,
    })
  },
  'PUT /students/:id/reset-education-status': ({ school, params, body }) => {
    const type = String(body.educationType)
    Object.assign(examsOf(school, params.id, body.licenseId), {
      [`${type}_event_id`]: null,
      [`${type}_passed_at`]: null,
    })
  },
})
