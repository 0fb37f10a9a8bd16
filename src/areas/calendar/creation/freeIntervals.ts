import { dayLength, spanOf, type Minute, type Span } from '@/helpers/wallClock'
import { groupOverlappingEventElements } from '../grid/overlapLayout'

interface Timed {
  readonly start: string
  readonly duration: number | null
}

/** The times of a day between its appointments, which come in the order of their start. Before the first minute nothing is free. */
export function freeIntervals(events: readonly Timed[], first: Minute = 0): Span[] {
  const busy = groupOverlappingEventElements(events).map((columns) => {
    const spans = columns.flat().map(spanOf)
    return {
      from: Math.min(...spans.map(({ from }) => from)),
      to: Math.max(...spans.map(({ to }) => to)),
    }
  })
  const starts = [0, ...busy.map(({ to }) => to)]
  return starts
    .map((from, index) => ({ from: Math.max(from, first), to: busy[index]?.from ?? dayLength }))
    .filter(({ from, to }) => to > from)
}
