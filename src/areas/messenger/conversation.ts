import type { UserType } from '@/entities/viewer'
import { dayOf, type Day } from '@/helpers/days'

export interface Sender {
  userId: number | null
  type: UserType
  firstName: string
  lastName: string
  avatar: string | null
}

export interface Reader {
  userId: number | undefined
  isAdministrator: boolean
  school: { name: string; avatar: string }
}

/**
 * How somebody's messages stand before their reader: on which side, in whose name, and with whose they form one run. The
 * administrators are one party to everybody else, and to each other colleagues on the same side.
 */
export function appearance(reader: Reader, sender: Sender) {
  const isAdministrator = sender.type === 'school-administrator'
  const isSchool = isAdministrator && !reader.isAdministrator
  return {
    isOwn: sender.userId === reader.userId || (isAdministrator && reader.isAdministrator),
    party: isSchool ? ('school' as const) : sender.userId,
    name: isSchool ? reader.school.name : `${sender.firstName} ${sender.lastName}`.trim(),
    avatar: isSchool ? reader.school.avatar : sender.avatar,
  }
}

interface Message {
  id: string
  userId: number | null
  /** Milliseconds. */
  time: number
}

export type Run<Item> = ReturnType<typeof appearance> & { messages: Item[] }

/** The messages by calendar day and by runs of one party, oldest first. */
export function daysOf<Item extends Message>(
  messages: readonly Item[],
  appearanceOf: (userId: number | null) => ReturnType<typeof appearance>,
) {
  const days: { day: Day; runs: Run<Item>[] }[] = []
  // Everybody sees the same order, also of what came in the same moment.
  for (const message of messages.toSorted((a, b) => a.time - b.time || (a.id < b.id ? -1 : 1))) {
    const day = dayOf(new Date(message.time))
    if (days.at(-1)?.day !== day) days.push({ day, runs: [] })
    const { runs } = days.at(-1)!
    const sender = appearanceOf(message.userId)
    const run = runs.at(-1)
    if (run?.party === sender.party) run.messages.push(message)
    else runs.push({ ...sender, messages: [message] })
  }
  return days
}

/**
 * The page that follows what is here. Rows that came or went since have moved the others from page to page, so those down to
 * the oldest of the last page are counted.
 */
export const pageAfter = (times: readonly number[], oldest: number, perPage: number) =>
  Math.floor(times.filter((time) => time >= oldest).length / perPage) + 1
