/** How far somebody has come with learning; who has not begun has no colour. */
export function colorByPercentage(percent: number | null): string | undefined {
  if (!percent) return undefined
  return percent < 50 ? 'error' : percent < 80 ? 'warning' : 'success'
}
