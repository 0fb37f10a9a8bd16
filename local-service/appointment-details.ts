import type { AppointmentDetails, AppointmentStudent } from '../src/services/AppointmentsApi'
import { find, type Request } from './answers'
import { idOf, type Appointment } from './appointments'
import { hasPassedAt } from './exams'
import { lessonTypes, licenses, offices, topics, vehicles } from './reference-data'

/** These are not archived: there is nothing to restore. */
export const isDeletedForGood = ({ type, status }: Appointment) =>
  type === 'OFFTIME' || type === 'PLACEHOLDER' || (type === 'PRACTICE' && status === 'REQUESTED')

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
      const student = find(school.students, idOf(participant))
      const { id, fullName, avatar, licensesIds, deletedAt, priceCategoryId } = student
      const { licenseId = one.licenseId, isPresent = false } =
        typeof participant === 'number' ? {} : participant
      return {
        id,
        name: fullName,
        avatar,
        licensesIds,
        isPresent,
        priceCategoryId,
        chosenLicense: licenseNames([licenseId ?? 0])[0] ?? null,
        passedExam: Boolean(one.licenseId && hasPassedAt(student, one.licenseId, one.id)),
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
