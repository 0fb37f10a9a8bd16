import { markRaw } from 'vue'
import { defineStore } from 'pinia'
import {
  StudentsDirectoryApi,
  type FiltersData,
  type GroupedStudents,
  type Option,
} from '@/services/StudentsDirectoryApi'
import { storage } from '@/helpers/storage'

/** A student whose file is open. */
export interface StudentTab {
  id: number
  name: string
  /** The file is on its way. */
  loading?: boolean
}

type Id = number | string

/** In the order in which they are shown. What comes from an address is text. */
const filters = () => ({
  search: '' as string | null,
  office: '' as Id | null,
  licenses: [] as Id[] | null,
  teachers: [] as Id[] | null,
  priceCategory: '' as Id | null,
  /** One or two days, as "yyyy-MM-dd". */
  createdAtDates: [] as string[] | null,
  activityStatus: 'active' as string | null,
  educationStatus: '' as string | null,
  gender: '' as string | null,
  /** Days, for `withoutAppointments`. */
  noAppointmentsRange: 7 as Id,
  withoutAppointments: false,
  noBalance: false,
  automaticInvoicingDisabled: false,
  hasRedazIdoVurez: false,
})

export type DirectoryFilters = ReturnType<typeof filters>
export type FilterName = keyof DirectoryFilters

const holdsValue = (value: unknown) => (Array.isArray(value) ? value.length > 0 : Boolean(value))

/** What a filter is without a choice. Only the page begins with active students alone. */
function emptyFilter(name: FilterName) {
  return name === 'activityStatus' ? '' : filters()[name]
}

const groupKey = 'students-directory-group-by'

/** Of several requests for the tree the latest wins. */
let latest = 0

/** The students directory: its tree, and the files that are open. All of it is still there when the user comes back. */
export const useStudentsDirectoryStore = defineStore('studentsDirectory', {
  state: () => ({
    globalLoading: false,
    treeGroupTypes: [] as Option<string>[],
    groupBy: '',
    /** As the service sent it, and never changed. */
    tree: null as GroupedStudents | null,
    /** The search that found what the tree holds. */
    treeSearch: '' as string | null,
    /** The last request for the tree had no answer. */
    hasFailed: false,
    filters: filters(),
    /** The link whose filters were applied last. */
    appliedVisit: '',
    /** The search of the last request for the tree. */
    requestedSearch: '' as string | null,
    filtersDialogState: false,
    filtersDataLoading: false,
    filtersData: { priceLists: [], teachers: [], offices: [], licenses: [] } as FiltersData,
    tabs: {} as Record<number, StudentTab>,
    /** Ids of students, in the order in which they were opened. */
    openedStudentsOrder: [] as number[],
    /** "home", or the id of a student. */
    activeTab: 'home',
    /** Pixels. */
    contentBodyWidth: 0,
  }),
  getters: {
    openedStudents: (state) => state.openedStudentsOrder.map((id) => state.tabs[id]!),
    groupByLabel: (state) => state.treeGroupTypes.find(({ value }) => value === state.groupBy)?.text,
    appliedFilters: (state) =>
      Object.fromEntries(
        Object.entries(state.filters).filter(([, value]) => holdsValue(value)),
      ) as Partial<DirectoryFilters>,
    appliedFiltersCount(): number {
      return Object.keys(this.appliedFilters).filter((name) => name !== 'noAppointmentsRange').length
    },
    studentFileStackedCondition: (state) => state.contentBodyWidth < 1160,
  },
  actions: {
    /** Chooses the group type of the last visit, if it is still offered. */
    async loadGroupTypes(): Promise<boolean> {
      const answer = await StudentsDirectoryApi.loadTreeGroupTypes().catch(() => false as const)
      this.hasFailed = !answer
      if (!answer) return false
      this.treeGroupTypes = answer.data ?? []
      const stored = storage.get(groupKey)
      const chosen = this.treeGroupTypes.find(({ value }) => value === stored) ?? this.treeGroupTypes[0]
      if (chosen) this.setGroupBy(chosen.value)
      // Without a group there is no tree to ask for.
      else this.tree = markRaw({})
      return Boolean(chosen)
    },

    setGroupBy(value: string) {
      this.groupBy = value
      storage.set(groupKey, value)
    },

    /** Resolves with whether the tree came; when it didn't, the one that was there stays. */
    async load(isSilent = false): Promise<boolean> {
      if (!this.groupBy && !(await this.loadGroupTypes())) return false
      const turn = ++latest
      // Signing out makes it anew: what comes later was meant for somebody else.
      const { tabs } = this
      if (!isSilent) this.globalLoading = true
      const { search } = this.filters
      this.requestedSearch = search
      const answer = await StudentsDirectoryApi.load({ ...this.appliedFilters, group: this.groupBy }).catch(
        () => false as const,
      )
      if (turn !== latest || tabs !== this.tabs) return false
      this.globalLoading = false
      this.hasFailed = !answer
      if (answer) Object.assign(this, { tree: markRaw(answer.data ?? {}), treeSearch: search })
      return Boolean(answer)
    },

    /** The lists that the filters offer, which also name what is applied. */
    async loadFiltersData(): Promise<boolean> {
      this.filtersDataLoading = true
      const answer = await StudentsDirectoryApi.loadFiltersData().catch(() => false as const)
      this.filtersDataLoading = false
      if (answer && answer.data) this.filtersData = answer.data
      return Boolean(answer)
    },

    /** Values of an address, too: it writes a list of one like a single value. What is no filter is left alone. */
    setFilter(name: string, value: unknown) {
      if (!Object.hasOwn(this.filters, name)) return
      const isList = Array.isArray(filters()[name as FilterName])
      Object.assign(this.filters, {
        [name]: isList ? [value].flat().filter((one) => one && one !== true) : value,
      })
    },

    /** Changes the filters alone: the caller loads the tree. */
    resetFilter(...names: FilterName[]) {
      for (const name of names) this.setFilter(name, emptyFilter(name))
      if (names.includes('search')) this.requestedSearch = ''
    },

    /** As on the first visit. */
    restoreFilters() {
      this.filters = filters()
    },

    /** An open tab keeps its name and place. */
    openStudent(student: StudentTab) {
      if (!this.tabs[student.id]) {
        this.tabs[student.id] = { ...student, loading: false }
        this.openedStudentsOrder.push(student.id)
      }
      this.activeTab = String(student.id)
    },

    /** The tab beside it takes its place. */
    closeStudent(id: number) {
      const place = this.openedStudentsOrder.indexOf(id)
      if (place < 0) return
      this.openedStudentsOrder = this.openedStudentsOrder.filter((one) => one !== id)
      delete this.tabs[id]
      if (this.activeTab === String(id))
        this.activeTab = String(this.openedStudentsOrder[Math.max(0, place - 1)] ?? 'home')
    },

    startStudentDataLoading(id: number) {
      if (this.tabs[id]) this.tabs[id].loading = true
    },

    stopStudentDataLoading(id: number) {
      if (this.tabs[id]) this.tabs[id].loading = false
    },
  },
})
