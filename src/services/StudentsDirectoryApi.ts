import { ApiClientV2 } from './http'
import type { StudentFileRecord } from './StudentFileRecord'

/** What a list offers to choose from: a text, and what is sent for it. */
export interface Option<Value = number> {
  text: string
  value: Value
}

/** A student as the tree shows one. */
export interface StudentLeaf {
  id: number
  first_name: string
  last_name: string
  active: boolean
}

/** Students by group, or by group and subgroup. The empty name holds those without a value of the criterion. */
export type GroupedStudents = Record<string, StudentLeaf[] | Record<string, StudentLeaf[]>>

export type FiltersData = Record<'priceLists' | 'teachers' | 'offices' | 'licenses', Option[]>

const path = 'students-directory'

/** The students directory has answers of its own. Every failure is the caller's: nothing is told on screen. */
export const StudentsDirectoryApi = {
  loadTreeGroupTypes: () => ApiClientV2.get<Option<string>[] | null>(`${path}/tree-group-types`),
  loadFiltersData: () => ApiClientV2.get<FiltersData | null>(`${path}/filters-data`),
  load: (params: Record<string, unknown>) =>
    ApiClientV2.get<GroupedStudents | null>(`${path}/students`, { params }),
  loadStudentFile: (id: number) => ApiClientV2.get<StudentFileRecord | null>(`${path}/students/${id}`),
}
