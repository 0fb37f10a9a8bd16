import { ApiClient, needsData } from './http'

/** An administrator as lists show one. */
export interface AdministratorRow {
  id: number
  firstName: string
  lastName: string
  email: string
  phone: string | null
  avatar: string | null
  active: boolean
}

export interface AdministratorRecord extends AdministratorRow {
  userId: number
  birthDate: string | null
  street: string | null
  houseNr: string | null
  postcode: string | null
  city: string | null
  officeId: number | null
}

/** What the form offers. */
export interface AdministratorFormData {
  offices: { id: number; address: string }[]
}

export const SchoolAdministratorsApi = {
  load: (params: { searchText?: string }) =>
    ApiClient.get<AdministratorRow[]>('/school-administrators', { params }),
  loadFormData: () => ApiClient.get<AdministratorFormData>('/school-administrators/formData'),
  loadItem: (id: number) => ApiClient.get<AdministratorRecord>(`/school-administrators/${id}`),
  create: (form: FormData) => ApiClient.post<AdministratorRow>('/school-administrators', form, needsData),
  /** The form says that it is a "PUT". */
  update: (id: number, form: FormData) =>
    ApiClient.call<AdministratorRow>(`/school-administrators/${id}`, form, needsData),
  destroy: (id: number) => ApiClient.delete(`/school-administrators/${id}`),
  makeActive: (id: number, body: { active: boolean }) =>
    ApiClient.put(`/school-administrators/${id}/make-active`, body),
}
