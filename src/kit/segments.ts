interface Segment {
  percent: number
  /** The minutes of a lesson that is not full. */
  minutes?: number
}

/**
 * Minutes of lessons as whole, begun and missing lessons. The bar never holds more than are required. Where nobody knows how
 * long a lesson is, none counts as done.
 */
export function segmentsOf(total: number, length: number, required?: number | null) {
  if (!length) return segmentsOf(0, 1, required)
  const rest = total % length
  const needed = Math.ceil(total / length)
  const isCut = required != null && needed > required
  const segments: Segment[] = Array.from({ length: isCut ? required : needed }, () => ({ percent: 100 }))
  if (rest && !isCut) segments[needed - 1] = { percent: (rest * 100) / length, minutes: rest }
  while (segments.length < (required ?? 0)) segments.push({ percent: 0 })
  return { segments, rest, completed: Math.floor(total / length) }
}
