import { addMinutes, format, parseISO } from 'date-fns'
import type { AppointmentForm } from '@/stores/appointments'

const minuteText = (moment: Date) => format(moment, 'yyyy-MM-dd HH:mm')

/** For whom and when a vehicle must be free. The second one needn't fit the licence: it drives along. */
export function vehicleQuery(
  {
    id,
    teacherId,
    licenseId,
    start,
    duration,
  }: Pick<AppointmentForm, 'id' | 'teacherId' | 'licenseId' | 'start' | 'duration'>,
  isSecondary = false,
) {
  const from = parseISO(start)
  return {
    ...(id && { exceptAppointmentId: id }),
    ...(!isSecondary && { licenses: [licenseId] }),
    teachers: [teacherId],
    teacher: teacherId,
    from: minuteText(from),
    to: minuteText(addMinutes(from, duration ?? 0)),
  }
}
