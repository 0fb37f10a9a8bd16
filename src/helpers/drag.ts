import { dayLength, type Minute, type Span } from './wallClock'

/** Pixels of the raster that drawing and moving keep to. */
export const unitSize = 30

/** Up to so many pixels a press is a click, however the hand trembles. */
const tremor = 10

export interface Point {
  x: number
  y: number
}

export const isDrag = (press: Point, pointer: Point) =>
  Math.abs(pointer.x - press.x) > tremor || Math.abs(pointer.y - press.y) > tremor

const within = (value: number, from: number, to: number) => Math.min(Math.max(value, from), to)

/** The whole units from the one that was pressed to the one under the pointer, upwards or downwards. */
export function drawnSpan(press: Minute, pointer: Minute, unit: Minute): Span {
  const unitOf = (minute: Minute) => Math.floor(within(minute, 0, dayLength - 1) / unit)
  const units = [unitOf(press), unitOf(pointer)]
  return { from: Math.min(...units) * unit, to: (Math.max(...units) + 1) * unit }
}

/** Where a moved appointment starts whose upper edge is held at a minute: the nearest unit at which it ends within the day. */
export function movedStart(top: Minute, duration: Minute, unit: Minute): Minute {
  const latest = Math.floor((dayLength - duration) / unit) * unit
  return within(Math.round(top / unit) * unit, 0, Math.max(latest, 0))
}

/** One end drawn to a minute: the nearest unit that leaves the span one of them long. */
export function resizedSpan({ from, to }: Span, end: 'from' | 'to', minute: Minute, unit: Minute): Span {
  const line = Math.round(minute / unit) * unit
  return end === 'from'
    ? { from: within(line, 0, to - unit), to }
    : { from, to: within(line, from + unit, dayLength) }
}

/** The day column under the pointer; beside the days the nearest one. Takes the columns' left edges, ascending. */
export function columnAt(x: number, leftEdges: readonly number[]): number {
  return Math.max(
    leftEdges.findLastIndex((left) => left <= x),
    0,
  )
}
