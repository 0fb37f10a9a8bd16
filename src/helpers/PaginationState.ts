/** Where a paged list stands, as the service tells it. */
export interface Paging {
  currentPage: number
  lastPage: number
  total: number
  /** Numbers of the first and the last item on the page. */
  from: number | null
  to: number | null
}

/** One page of a list. */
export interface Paged<Row> {
  data: Row[]
  pagination: Paging
}

export const firstPage: Paging = { currentPage: 1, lastPage: 1, total: 0, from: 0, to: 0 }

type Place = Pick<Paging, 'currentPage' | 'lastPage' | 'total'>

/** Where a list stands that grows page by page. */
export class PaginationState implements Place {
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

  set({ currentPage, lastPage, total }: Place) {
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
