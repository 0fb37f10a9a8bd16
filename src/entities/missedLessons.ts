/** The states of a lesson to which the student didn't come, refunded or not, each with its sign. */
const icons = new Map<string | null | undefined, string>([
  ['MISSED', 'mdi-call-missed'],
  ['MISSED_PARTIALLY_REFUNDED', 'mdi-cash-refund'],
  ['MISSED_REFUNDED', 'mdi-cash-refund'],
  ['JOKER_REFUNDED', 'mdi-cash-refund'],
])

export const missedIcon = (status: string | null | undefined) => icons.get(status)

export const isMissed = ({ status }: { status?: string | null }) => icons.has(status)
