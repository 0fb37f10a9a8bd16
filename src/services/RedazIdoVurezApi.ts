import { ApiClient, needsData, requestPath } from './http'

/** A student's licence for the outside learning platform. Its dates come ready to be read. */
export interface RedazIdoVurezLicense {
  id: number
  /** The kind of the licence, "-" and its own characters: "PM-12345678". */
  code: string
  assignedAt: string
  progress: {
    /** Percent. */
    topics: number | null
    box: number | null
    exams: number | null
    /** The licences that the student learns for, as one text. */
    classes: string
    /** The first driving licence: exams have more questions. */
    erstErwerb: boolean
  }
  status: { validUntil: string | null; numberOfRenewals: number | null }
  isRenewable: boolean
  isRevokable: boolean
  revokableUntil?: string | null
  /** Those that the service knows of. */
  renewals?: { id: number; code: string; assignedAt: string }[]
  wasCreatedBySchool?: boolean
}

/** A code of the school, with the progress of the student who learns with it. */
interface RedazIdoVurezCodeRow {
  id: number
  code: string
  assignedAt: string | null
  studentName: string | null
  studentId: number | null
  isAssigned: boolean
  /** Percent. */
  progressByTopics: number | null
  progressByFlashcards: number | null
  progressByExams: number | null
  lastActivityInDays: number
}

interface NewRedazIdoVurezLicense {
  studentId: number
  lastName: string
  firstName: string
  login: string
  password: string
  classes: string[]
  primaryLanguage: string
  erstErwerb: boolean
}

/** How many codes the school can still use. */
export interface CodesCount {
  available: number
  total: number
}

/** The record that was made, and what the user reads of it. */
export interface AssignedRedazIdoVurezLicense {
  message: string
  data: { id: number }
}

const codes = 'redazidovurez/license-codes'
const pathOf = (...parts: (number | string)[]) => requestPath('redazidovurez', 'license-codes', ...parts)
/** The outside learning platform, which the service talks to. Licences cost the school's credits. */
export const RedazIdoVurezApi = {
  registerLicense: (form: NewRedazIdoVurezLicense) =>
    ApiClient.post<AssignedRedazIdoVurezLicense>(`${codes}/register`, form, needsData),
  addExistingLicense: (form: {
    licenseCode: string
    /** "yyyy-MM-dd" */
    assignedAt: string
    username: string
    studentId: number
  }) => ApiClient.post<AssignedRedazIdoVurezLicense>(`${codes}/add-existing`, form, needsData),
  revokeLicense: (id: number) => ApiClient.put(pathOf(id, 'revoke')),
  renewLicense: (id: number) => ApiClient.put(pathOf(id, 'renew')),
  updateStudentPassword: (id: number, body: { password: string }) =>
    ApiClient.put(pathOf(id, 'password'), body),
  /** A refusal may only say that a colleague has taken the licence back, which is no failure to tell. */
  getLicense: (id: number) => ApiClient.get<RedazIdoVurezLicense>(pathOf(id), { isToldByCaller: true }),
  getLicenseStatus: (id: number) => ApiClient.get(pathOf(id, 'status')),
  getLicenseProgress: (id: number) => ApiClient.get(pathOf(id, 'progress')),
  getAllLicenseCodes: () => ApiClient.get<RedazIdoVurezCodeRow[]>(codes),
  getUnassignedLicenses: () => ApiClient.get<RedazIdoVurezCodeRow[]>(`${codes}?isAssigned=false`),
  getAssignedLicenseCodes: () => ApiClient.get<RedazIdoVurezCodeRow[]>(`${codes}?isAssigned=true`),
  /** The signed-in student's own account. */
  getStudentCredentials: () =>
    ApiClient.get<{ username: string | null; password: string | null }>('redazidovurez/student-credentials'),
  getLicenseCodesCount: () => ApiClient.get<CodesCount>(`${codes}?count=true`),
  getRenewalCodes: () => ApiClient.get('redazidovurez/renewal-codes'),
  getRenewalCodesCount: () => ApiClient.get<CodesCount>('redazidovurez/renewal-codes?count=true'),
  placeOrder: (form: { licenseCodesAmount: number; renewalCodesAmount: number }) =>
    ApiClient.post('redazidovurez/orders', form),
  getPendingOrders: () => ApiClient.get('redazidovurez/orders?pending=true'),
  downloadInvoiceForOrder: (id: number) =>
    ApiClient.get<Blob>(requestPath('redazidovurez', 'orders', id, 'invoice'), { responseType: 'blob' }),
}
