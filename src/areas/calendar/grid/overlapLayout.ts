import { spanOf } from '@/helpers/wallClock'

interface Timed {
  readonly start: string
  readonly duration: number | null
}

/** Appointments that are linked by overlaps, as columns of such as don't overlap one another. */
export type Cluster<Event> = Event[][]

/** Percent of the day column. */
export interface Placed<Event> {
  event: Event
  width: number
  left: number
}

/** Takes the appointments of one day in the order of their start. */
export function groupOverlappingEventElements<Event extends Timed>(
  events: readonly Event[],
): Cluster<Event>[] {
  const clusters: Cluster<Event>[] = []
  let ends: number[] = []
  for (const event of events) {
    const { from, to } = spanOf(event)
    if (ends.every((end) => end <= from)) {
      clusters.push([])
      ends = []
    }
    const cluster = clusters.at(-1)!
    const free = ends.findIndex((end) => end <= from)
    const column = free < 0 ? ends.length : free
    ;(cluster[column] ??= []).push(event)
    ends[column] = to
  }
  return clusters
}

/**
 * Side by side what overlaps; what stands alone leaves a strip of the day free to press on. The order stays that of the
 * start: a box that changed its place among the elements would be drawn from scratch.
 */
export function overlappedEvents<Event extends Timed>(events: readonly Event[]): Placed<Event>[] {
  const places = new Map<Event, Placed<Event>>()
  for (const columns of groupOverlappingEventElements(events)) {
    const width = columns.length > 1 ? 100 / columns.length : 95
    for (const [index, column] of columns.entries())
      for (const event of column) places.set(event, { event, width, left: index * width })
  }
  return events.map((event) => places.get(event)!)
}
