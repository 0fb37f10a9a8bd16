import { EventType } from '@/entities/EventType'
import { isHoliday } from '@/helpers/PublicHolidays'
import { useCalendarStore } from '@/stores/calendar'

/** The types of appointment that staff may create at a time. */
export function offeredTypes(start: string | undefined, isSchoolAdministrator: boolean): EventType[] {
  const isFree = start !== undefined && isHoliday(start.slice(0, 10), useCalendarStore().schoolRegions)
  return EventType.all().filter(
    ({ id }) =>
      (!isFree || id === 'OFFTIME' || id === 'SPECIAL') && (isSchoolAdministrator || id !== 'SIMULATOR'),
  )
}
