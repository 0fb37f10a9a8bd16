/** One line of a legend, with a value for each category of its chart. */
export interface Series {
  label: string
  color: string
  values: readonly number[]
}

export interface Chart {
  /** What the chart tells, for screen readers. */
  label: string
  categories: readonly string[]
  series: readonly Series[]
  /** Title of the value axis. */
  axis?: string
  /** Pixels. */
  height?: number
}

/** Round numbers from 0 to at least the highest value, as an axis shows them. */
export function ticks(highest: number): number[] {
  const rough = Math.max(1, highest / 4)
  const power = 10 ** Math.floor(Math.log10(rough))
  const step = [1, 2, 5, 10].map((factor) => factor * power).find((size) => size >= rough)!
  return Array.from({ length: Math.max(1, Math.ceil(highest / step)) + 1 }, (_, index) => index * step)
}
