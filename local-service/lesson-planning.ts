import { addMinutes, format, parseISO } from 'date-fns'
import { find, only } from './answers'
import { allAppointments, idsOf } from './appointments'
import { lessonTypes, vehicles } from './reference-data'
import type { School } from './school'

const list = (value: unknown) => [value ?? []].flat()

const kinds: Record<string, string> = {
  normal: 'Normals',
  overland: 'Overlands',
  highway: 'Highways',
  night: 'Nights',
  instruction: 'Instructions',
}

/** The student's record counts the lessons until now; booked ones come on top. */
function progress(school: School, studentId: number, licenseId: number) {
  const student = find(school.students, studentId)
  const driven = student.progress.find(({ id }) => id === licenseId)?.pivot
  const counts: Record<string, number> = { specialLessonDuration: 45, ...driven }
  const now = format(new Date(), 'yyyy-MM-dd HH:mm:ss')
  const booked = allAppointments(school).filter(
    (one) =>
      one.start > now &&
      !one.deletedAt &&
      one.status === 'ACCEPTED' &&
      one.licenseId === licenseId &&
      idsOf(one).includes(studentId),
  )
  for (const [name, kind] of Object.entries(kinds)) {
    const type = lessonTypes(school).find((one) => one.name === `lesson_type.${name}`)
    const minutes = booked
      .filter(({ lessonTypeId }) => lessonTypeId === type?.id)
      .reduce((sum, { duration }) => sum + duration, 0)
    const lessons = (counts[`practice${kind}Is`] ?? 0) + Math.floor(minutes / 45)
    Object.assign(counts, { [`practice${kind}Is`]: lessons, [`practice${kind}InMinutes`]: lessons * 45 })
  }
  return { licenseId, ...counts }
}

/** What staff ask while they plan a lesson. */
export const lessonPlanning = only(['school-administrator', 'teacher'], {
  'GET /students/:id/licenses/progress': ({ school, params, query }) =>
    list(query.licenses).map((licenseId) => progress(school, Number(params.id), Number(licenseId))),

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

  'GET /insights/appointment/:id/evaluation/check': ({ school, params }) => ({
    evaluation: find(allAppointments(school), params.id).evaluation,
  }),
})
