import { onScopeDispose } from 'vue'
import { useEvent } from '@/composables/useEvent'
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
  const grid = useGridStore()
  const link = useAppointmentLink()
  const { loadAppointments } = useCalendarLoading()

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
  // The small calendar may have been left in another month.
  calendar.setCalendarDate({ month: calendar.activeDate.slice(0, 7) })
  useAppointmentRealtimeHandler()
  useEvent('connection-restored', () => void loadAppointments(true))
  void link.open()
  void loadReferenceData()
  onScopeDispose(() => {
    calendar.forgetLoad()
    grid.$reset()
  })
}
