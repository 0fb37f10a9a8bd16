import { onScopeDispose } from 'vue'
import { AppointmentEntity } from '@/entities/AppointmentEntity'
import { ServiceError } from '@/services/answers'
import { SchoolDataLoader } from '@/stores/SchoolDataLoader'
import { useCalendarStore } from '@/stores/calendar'
import { useAppointmentLink } from './useAppointmentLink'
import { useAppointmentRealtimeHandler } from './useAppointmentRealtimeHandler'
import { useCalendarLoading } from './useCalendarLoading'
import { useGridStore } from './useGridStore'

/** What the page brings up to date when it opens, and follows until it closes. The appointments don't wait for the rest. */
export function useCalendarData() {
  const calendar = useCalendarStore()

  async function loadReferenceData() {
    try {
      await SchoolDataLoader.load({ except: ['ds'] })
      await SchoolDataLoader.load({ only: ['ds'], method: 'insert' })
    } catch (error) {
      // What was loaded with the session serves on.
      if (!(error instanceof ServiceError)) throw error
    }
  }

  AppointmentEntity.deleteAll()
  // Each visit begins with all types, and with the month of the chosen day.
  calendar.hiddenEvents = []
  calendar.setCalendarDate({ month: calendar.activeDate.slice(0, 7) })
  useAppointmentRealtimeHandler()
  const { loadShown } = useCalendarLoading()
  void useAppointmentLink(loadShown).open()
  void loadReferenceData()
  onScopeDispose(useGridStore().$reset)
}
