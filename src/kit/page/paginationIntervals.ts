/** The pages that a menu offers: all of a few, else those around the first, the current and the last one. */
export function paginationIntervals(currentPage: number, totalNrOfPages: number): number[][] {
  if (currentPage <= 0) throw new Error('currentPage must be a number greater than 0.')
  if (totalNrOfPages <= 0) throw new Error('totalNrOfPages must be a number greater than 0.')
  if (totalNrOfPages <= 15) return [Array.from({ length: totalNrOfPages }, (_, index) => index + 1)]

  const last = totalNrOfPages
  const pages = [
    ...new Set([1, 2, 3, currentPage - 1, currentPage, currentPage + 1, last - 2, last - 1, last]),
  ]
    .filter((page) => page >= 1 && page <= last)
    .sort((a, b) => a - b)
  const cutAt = (index: number) => [pages.slice(0, index), pages.slice(index)]
  if (currentPage >= 2 && currentPage <= 5) return cutAt(currentPage + 1)
  if (currentPage >= last - 5 && currentPage < last) return cutAt(3)
  return [pages.slice(0, 3), pages.slice(3, 6), pages.slice(6)].filter((group) => group.length)
}
