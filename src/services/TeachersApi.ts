import type { Sent, TeacherEntity } from '@/entities'
import type { Day } from '@/helpers/days'
import { ApiClient, needsData, requestPath } from './http'

type Id = number | string

/** An instructor as the service sends one: the row of the entity store, and what only the form reads. */
export interface TeacherRecord extends Omit<Sent<typeof TeacherEntity>, 'id' | 'userId' | 'fullName'> {
  id: number
  userId: number
  fullName: string
  personalId?: string | null
  officeId?: number | null
  showStudentsAllTeachersEvents?: boolean
  automaticPlaceholder?: boolean
}

/** What the form offers. */
export interface TeacherFormData {
  offices: { id: number; address: string }[]
  /** Names by id. */
  licenses: Record<string, string>
  vehicles: Record<string, string>
}

/** Whole minutes. */
export interface WorkedMinutes {
  drivingWorkedMinutes: number
  totalWorkedMinutes: number
}

/** Days without work may be left out. */
export type WorkedTime = Record<Day, WorkedMinutes>

export const TeachersApi = {
  /** All, those who match a text, or those with these ids. */
  load: (params?: { searchText?: string; teachers?: readonly number[] }) =>
    ApiClient.get<TeacherRecord[]>('/teachers', { params }),
  loadItem: (id: Id) => ApiClient.get<TeacherRecord>(requestPath('teachers', id)),
  loadFormData: () => ApiClient.get<TeacherFormData>('/teachers/formData'),
  create: (form: FormData) => ApiClient.post<TeacherRecord>('/teachers', form, needsData),
  /** The form says that it is a "PUT". */
  update: (id: Id, form: FormData) =>
    ApiClient.call<TeacherRecord>(requestPath('teachers', id), form, needsData),
  destroy: (id: Id) => ApiClient.delete(requestPath('teachers', id)),
  makeActive: (id: Id, body: { active: boolean }) =>
    ApiClient.put(requestPath('teachers', id, 'make-active'), body),
  /** Months count from 1. */
  workedTime: (id: Id, params: { year: number; month: number }) =>
    ApiClient.get<WorkedTime>(requestPath('teachers', id, 'worked-time'), { params, isOptional: true }),
  downloadDailyWorkTimeReport: (id: Id, params: { dates: readonly Day[] }) =>
    ApiClient.get<Blob>(requestPath('teachers', id, 'daily-worktime-pdf'), {
      params,
      responseType: 'blob',
    }),
}
