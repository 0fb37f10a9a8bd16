import { addMinutes, isWithinInterval, parseISO, subMinutes } from 'date-fns'

/** Presence is recorded from half an hour before the start until half an hour after the end, by the device's clock. */
export function isScanTime(
  { start, duration }: { start: string; duration: number | null },
  now = new Date(),
) {
  const from = parseISO(start)
  return isWithinInterval(now, { start: subMinutes(from, 30), end: addMinutes(from, (duration ?? 0) + 30) })
}
