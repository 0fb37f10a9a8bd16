interface Answered {
  currentPage: number
  lastPage: number
  total: number
}

/** Where a paged list stands. */
export class PaginationState {
  readonly perPage: number
  /** Pixels. */
  readonly tableRowHeight: number
  /** The page to ask for next; `currentPage` is the one that is shown. */
  page = 1
  currentPage = 1
  lastPage = 1
  total = 0

  constructor({ perPage = 15, tableRowHeight = 32 } = {}) {
    this.perPage = perPage
    this.tableRowHeight = tableRowHeight
  }

  set({ currentPage, lastPage, total }: Answered) {
    Object.assign(this, { currentPage, lastPage, total })
  }

  setPage(page: number | string) {
    this.page = parseInt(String(page), 10)
  }

  get tableHeight() {
    return (this.perPage - 5) * this.tableRowHeight
  }

  get canGoNext() {
    return this.currentPage < this.lastPage
  }
}
