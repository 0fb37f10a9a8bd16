import { AppointmentEntity } from '@/entities/AppointmentEntity'
import { SchoolDataLoader } from '@/stores/SchoolDataLoader'
import { useCalendarLoading } from './useCalendarLoading'

/** What the page brings up to date when it opens. The appointments don't wait for the rest. */
export function useCalendarData() {
  const { loadAppointments } = useCalendarLoading()

  async function loadReferenceData() {
    await SchoolDataLoader.load({ except: ['ds'] })
    await SchoolDataLoader.load({ only: ['ds'], method: 'insert' })
  }

  AppointmentEntity.deleteAll()
  void loadAppointments(true)
  void loadReferenceData()
}
