import { EventType } from '@/entities/EventType'
import { isHoliday } from '@/helpers/PublicHolidays'
import { useAuthStore } from '@/stores/auth'
import { useCalendarStore } from '@/stores/calendar'

/** The types of appointment that the user may create; of a given time, those that its day allows. */
export function offeredTypes(start?: string): EventType[] {
  const isFree = start !== undefined && isHoliday(start.slice(0, 10), useCalendarStore().schoolRegions)
  const isSchoolAdministrator = useAuthStore().currentUser?.type === 'school-administrator'
  return EventType.all().filter(
    ({ id }) =>
      (!isFree || id === 'OFFTIME' || id === 'SPECIAL') && (isSchoolAdministrator || id !== 'SIMULATOR'),
  )
}
