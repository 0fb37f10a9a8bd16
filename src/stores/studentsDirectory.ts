import { markRaw } from 'vue'
import { defineStore } from 'pinia'
import { StudentsDirectoryApi, type GroupedStudents } from '@/services/StudentsDirectoryApi'

/** A student whose file is open. */
export interface StudentTab {
  id: number
  name: string
  active?: boolean
  /** The file is on its way. */
  loading?: boolean
}

/** In the order in which they are shown. Numbers of days and ids may also be texts: so they come from the address. */
const filters = () => ({
  search: '' as string | null,
  office: '' as number | string | null,
  licenses: [] as (number | string)[],
  teachers: [] as (number | string)[],
  priceCategory: '' as number | string | null,
  /** One or two days, as "yyyy-MM-dd". */
  createdAtDates: [] as string[],
  activityStatus: 'active' as string | null,
  educationStatus: '' as string | null,
  gender: '' as string | null,
  noAppointmentsRange: 7 as number | string,
  withoutAppointments: false,
  noBalance: false,
  automaticInvoicingDisabled: false,
  hasRedazIdoVurez: false,
})

export type DirectoryFilters = ReturnType<typeof filters>

const holdsValue = (value: unknown) => (Array.isArray(value) ? value.length > 0 : Boolean(value))

/** Of several requests for the tree the latest wins. */
let latest = 0

/** The students directory: its tree, and the files that are open. All of it is still there when the user comes back. */
export const useStudentsDirectoryStore = defineStore('studentsDirectory', {
  state: () => ({
    globalLoading: false,
    groupBy: '',
    /** As the service sent it, and never changed. */
    tree: markRaw<GroupedStudents>({}),
    filters: filters(),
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
    appliedFilters: (state) =>
      Object.fromEntries(
        Object.entries(state.filters).filter(([, value]) => holdsValue(value)),
      ) as Partial<DirectoryFilters>,
    studentFileStackedCondition: (state) => state.contentBodyWidth < 1160,
  },
  actions: {
    /** Resolves with whether the tree came; when it didn't, the one that was there stays. */
    async load(isSilent = false): Promise<boolean> {
      const turn = ++latest
      if (!isSilent) this.globalLoading = true
      const answer = await StudentsDirectoryApi.load({ ...this.appliedFilters, group: this.groupBy }).catch(
        () => false as const,
      )
      if (turn !== latest) return false
      this.globalLoading = false
      if (answer) this.tree = markRaw(answer.data ?? {})
      return Boolean(answer)
    },

    /** An open tab keeps its name and place. */
    openStudent(student: StudentTab) {
      if (!this.tabs[student.id]) {
        this.tabs[student.id] = { ...student, loading: false }
        this.openedStudentsOrder.push(student.id)
      }
      this.activeTab = String(student.id)
    },

    closeStudent(id: number) {
      delete this.tabs[id]
      this.openedStudentsOrder = this.openedStudentsOrder.filter((one) => one !== id)
    },

    startStudentDataLoading(id: number) {
      if (this.tabs[id]) this.tabs[id].loading = true
    },

    stopStudentDataLoading(id: number) {
      if (this.tabs[id]) this.tabs[id].loading = false
    },
  },
})
