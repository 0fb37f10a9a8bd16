import { onScopeDispose } from 'vue'
import { AppointmentEntity } from '@/entities/AppointmentEntity'
import { typeState } from '@/entities/core'
import { ServiceError } from '@/services/answers'
import { SchoolDataLoader } from '@/stores/SchoolDataLoader'
import { useCalendarStore } from '@/stores/calendar'
import { useAppointmentLink } from './useAppointmentLink'
import { useAppointmentRealtimeHandler } from './useAppointmentRealtimeHandler'
import { useCalendarLoading } from './useCalendarLoading'
import { useGridStore } from './useGridStore'

/**
 * Milliseconds for which the students stay as they were read: a large school has 10 MB of them. Balances and the user's own
 * changes reach them anyway.
 */
const patience = 5 * 60_000
const students = typeState(() => ({ readAt: 0 }))

/** What the page brings up to date when it opens, and follows until it closes. The appointments don't wait for the rest. */
export function useCalendarData() {
  const calendar = useCalendarStore()

  async function loadReferenceData() {
    const knowsStudents = Date.now() - students.readAt < patience
    try {
      const answered = await SchoolDataLoader.load({ except: knowsStudents ? ['s', 'ds'] : ['ds'] })
      if (!answered || knowsStudents) return
      if (await SchoolDataLoader.load({ only: ['ds'], method: 'insert' })) students.readAt = Date.now()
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
