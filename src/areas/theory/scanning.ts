import { addMinutes, isWithinInterval, parseISO, subMinutes } from 'date-fns'
import { platform } from '@/bridge/device'
import { useAuthStore } from '@/stores/auth'
import { useSchoolStore } from '@/stores/school'

/** Instructors record who is there with the camera of their phone. */
export const canScan = () =>
  ['ios', 'android'].includes(platform()) &&
  useAuthStore().currentUser?.type === 'teacher' &&
  useSchoolStore().isDigitalAttendanceEnabled

/** Presence is recorded from half an hour before the start until half an hour after the end, by the device's clock. */
export function isScanTime(
  { start, duration }: { start: string; duration: number | null },
  now = new Date(),
) {
  const from = parseISO(start)
  return isWithinInterval(now, { start: subMinutes(from, 30), end: addMinutes(from, (duration ?? 0) + 30) })
}
