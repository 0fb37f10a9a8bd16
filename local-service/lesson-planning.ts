/*
 * Tells which vehicles are free in a time span, and for a taken one who holds it and until when. A
 * vehicle must cover all licences asked for; without any, every vehicle that isn't deleted is
 * listed.
 */
import { addMinutes, format, parseISO } from 'date-fns'
import { only } from './answers'
import { allAppointments } from './appointments'
import { vehicles } from './reference-data'

const list = (value: unknown) => [value ?? []].flat()

/** What staff ask while they plan a lesson. */
export const lessonPlanning = only(['school-administrator', 'teacher'], {
  'GET /vehicles/available-status': ({ school, query }) => {
    const { from = '', to = '', exceptAppointmentId } = query as Record<string, string | undefined>
    const licenses = list(query.licenses).map(Number)
    return vehicles(school)
      .filter(({ deletedAt }) => !deletedAt)
      .filter(({ licensesIds }) => licenses.every((id) => licensesIds.includes(id)))
      .map(({ id }) => {
        // Times are compared as text down to the minute. Touching spans don't overlap: a lesson
        // from 09:00 to 10:30 leaves its vehicle free from 10:30. Without `exceptAppointmentId`
        // the number is NaN, which equals no id, so no appointment is left out.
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
