import { format } from 'date-fns'

/** A day near today, as "yyyy-MM-dd". */
export function day(distance: number): string {
  const date = new Date()
  date.setDate(date.getDate() + distance)
  // Asked for some ten thousand times as a school begins, for which formatters are too slow.
  const [month, day] = [date.getMonth() + 1, date.getDate()].map((part) => String(part).padStart(2, '0'))
  return `${date.getFullYear()}-${month}-${day}`
}

/** A moment as records keep it, "yyyy-MM-dd HH:mm:ss" on the clock of the place. */
export const timeOf = (moment: Date) => format(moment, 'yyyy-MM-dd HH:mm:ss')
export const now = () => timeOf(new Date())

/** "24.12.2026", for a day or a moment. */
export const german = (moment: string) => moment.slice(0, 10).split('-').reverse().join('.')
