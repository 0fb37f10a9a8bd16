import { ApiClient, type Query } from './http'

export interface LicenseRecord {
  id: number
  name: string
}

export const LicensesApi = {
  all: (params?: Query) => ApiClient.get<LicenseRecord[]>('/licenses', { params }),
  /** The classes that the school teaches. */
  load: (params?: Query) => ApiClient.get<LicenseRecord[]>('/licenses/school', { params }),
  groups: (params?: Query) => ApiClient.get<LicenseRecord[]>('/licenses/groups', { params }),
}
