import { differenceInMinutes, format, parseISO } from 'date-fns'

interface Period {
  readonly from: string
  readonly to: string
}

/** What the vehicles calendar asks of everything it draws. */
export const minutesOf = ({ from, to }: Period) => differenceInMinutes(parseISO(to), parseISO(from))
export const dayOfPeriod = ({ from }: Period) => format(parseISO(from), 'yyyy-MM-dd')
