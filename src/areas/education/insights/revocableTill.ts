import { parseISO } from 'date-fns'
import { dayOf, dayText, plusDays, today } from '@/helpers/days'

/** The last day on which an assigned template gives its credit back: the seventh after it. None when that is over. */
export function revocableTill(enabledAt: string): string | undefined {
  const last = plusDays(dayOf(parseISO(enabledAt)), 7)
  return today() <= last ? dayText(last) : undefined
}
