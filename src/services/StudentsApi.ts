import type { AppointmentRecord } from './AppointmentsApi'
import { ApiClient, making, needsData, type Options, type Query, requestPath } from './http'
import type { Invoice, Service } from './InvoicesApi'
import type {
  EducationType,
  ExamResults,
  LicenseEducationProgress,
  LicenseProgressRecord,
} from './LicenseEducationProgress'
import type { UserRecord } from './UserApi'
import type {
  LicenseStudent,
  ProductCategory,
  Sent,
  StudentEntity,
  StudentHistoryEntry,
  TeacherEntity,
} from '@/entities'
import type { Paged } from '@/helpers/PaginationState'
import type { LicenseRequirement } from '@/entities/LicenseRequirement'
import type { ContractDetails } from '@/entities/StudentEntity'

export type { LicenseProgressRecord }

type Id = number | string
/** A student as the service sends one: the row of the entity store, what accounts have, and what only the form reads. */
export type StudentRecord = Partial<Omit<UserRecord, 'id' | 'type'>> &
  Omit<Sent<typeof StudentEntity>, keyof UserRecord> & {
    id: number
    /** The student books and pays online. */
    quorvia?: boolean
    personalId?: string | null
    birthName?: string | null
    nationality?: string | null
    officeId?: number | null
    /** Payments were made: the price list and online payment are settled. */
    hasPaymentHistory?: boolean
    /** The price list that takes over on a day. */
    scheduledPriceCategory?: { id: number; scheduledFrom: string } | null
    /** The licence that the student asked for when registering. */
    selectedLicenseId?: number | null
    additionalDetails?: Partial<ContractDetails> | null
  }

/** An archived student as the recycle bin lists it. */
export interface DeletedStudent {
  id: number
  name: string
  email: string | null
  /** Its name. */
  office: string | null
  createdAt: string
  deletedAt: string
}

/** What the form for students offers. */
export interface StudentFormData {
  offices?: { id: number; address: string }[]
  /** Texts by code, in their order. */
  educationStatuses?: Record<string, string>
  teachers?: Sent<typeof TeacherEntity>[]
  licensesRequirements?: Sent<typeof LicenseRequirement>[]
  priceCategories?: Sent<typeof ProductCategory>[]
}

/** A stored document, made by the school or sent in by the student. */
export interface StudentDocumentRecord {
  id: number
  studentId: number
  /** What was asked for, such as "FIRST_AID", or what was made, such as "education-contract". */
  type: string
  fileName: string
  downloadFileName: string
  /** The address of an uploaded file; documents without one are downloaded through the service. */
  file?: string | null
  createdAt: string | null
  createdBy: string
  requiresStudentSignature: boolean
  isSignedByStudent: boolean
  isSignedBySchool: boolean
  schoolSignatureName?: string | null
  /** Only what was opened can be signed. */
  isPreviewed: boolean
  canBeDeleted: boolean
  /** Repeats what the upload was sent with. */
  requestId?: string
}

/** An appointment that an apology letter can be about. */
export interface MissedAppointment {
  id: number
  /** "HH:mm" */
  startTime: string
  endTime: string
  /** The licence's name. */
  license?: string | null
  /** A key, such as "lesson_type.normal". */
  lessonType?: string | null
  specialType?: 'STANDARD' | 'PRETEST' | 'OFFICE' | null
  specialName?: string | null
  teacherId: number | null
}

export interface StudentNote {
  id: number
  text: string
  createdAt: string
}

/** An instructor of a student, and how far ahead the two may make appointments. */
export interface StudentTeacher {
  id: number
  fullName: string
  /** "HH:mm" */
  startTime: string
  endTime: string
  /** None or 0 is no limit. */
  bookingLimitWeeks: number | null
  /** The last day, as it is shown. */
  bookingLimitDate: string | null
}

export interface StudentLicense {
  /** Of the licence. */
  id: number
  name: string
  wasBasicAmountFullBilled?: boolean
  wasBasicAmountPartialBilled?: boolean
  basicAmountPayment?: string | null
  basicAmountBilledAt?: string | null
  wasLearningMaterialBilled?: boolean
  learningMaterialPayment?: string | null
  learningMaterialBilledAt?: string | null
  forTheoryExam: boolean
  forPractice: boolean
  practiceExamRequired: boolean
  readyForExam: boolean
  priorityScore: number | null
  examiningPeriodStartedAt: string | null
}

interface Balance {
  /** Euros. */
  balance: number
  availableBalance: number
}

interface LicenseOfEducation {
  educationType: EducationType
  licenseId: number
}

interface BasePrices {
  licenseId: number
  basePriceFull: unknown
  basePricePartial: unknown
  learningMaterial: unknown
}

/** What was billed once for one licence, as far as it is known. */
export interface BasePayment {
  license: string
  licenseIcon: string
  licenseId: number
  paidCompletely: boolean
  basePriceFull: boolean
  basePricePartial: boolean
  /** The basic amount can't be taken back. */
  basePrice: boolean
  basePriceDate: string | null
  basePriceAmount: string | number | null
  learningMaterial: boolean
  learningMaterialDate: string | null
  learningMaterialAmount: string | number | null
}

/** A licence that was not billed whole yet. */
export interface UnpaidLicense {
  id: number
  name: string
  icon: string
  wasBasicAmountFullBilled: boolean
  wasBasicAmountPartialBilled: boolean
  wasLearningMaterialBilled: boolean
  basicAmountPayment: string | null
  learningMaterialPayment: string | null
}

export interface UnpaidStudent {
  id: number
  fullName: string
  priceListId: number | null
  priceListName: string | null
  createdAt: string
  quorvia: boolean
  balance: number | string
  licenses: UnpaidLicense[]
}

export interface DeliveredService {
  id: number
  description: string
  date: string
  licenseId: number | null
  license: { name: string } | null
  /** Euros. */
  cost: number
}

export interface BalancePayment {
  id: number
  /** As in the history of the balance. */
  action: string
  createdAt: string
  note: string | null
  moneyAmount: string | number
}

export const pathOf = (...parts: Id[]) => requestPath('students', ...parts)

const file = (params?: Query): Options => ({ params, responseType: 'blob' })

function load(params: { pagination?: never } & Query): ReturnType<typeof ApiClient.get<StudentRecord[]>>
function load(params: { pagination: true } & Query): ReturnType<typeof ApiClient.get<Paged<StudentRecord>>>
function load(params: Query) {
  return ApiClient.get(pathOf(), { params })
}

export const StudentsApi = {
  /** All that match, or one page of them. */
  load,
  loadItem: (id: Id) => ApiClient.get<StudentRecord>(pathOf(id)),
  loadFormData: () => ApiClient.get<StudentFormData>(pathOf('formData')),
  create: (form: FormData) => ApiClient.post<StudentRecord>(pathOf(), form, needsData),
  /** The form says that it is a "PUT". */
  update: (id: Id, form: FormData) => ApiClient.call<StudentRecord>(pathOf(id), form, needsData),
  /** Archives: the record stays and can be restored. */
  destroy: (id: Id) => ApiClient.delete(pathOf(id)),
  restore: (id: Id) => ApiClient.patch(pathOf(id, 'restore')),
  makeActive: (id: Id, body: { active: boolean }) => ApiClient.put(pathOf(id, 'make-active'), body),
  updateTeachers: (id: Id, body: object) => ApiClient.put(pathOf(id, 'update-teachers'), body),
  autocompleteData: (params?: Query) => ApiClient.get(pathOf('autocomplete-data'), { params }),
  destroyedInfo: () => ApiClient.get<{ count: number }>(pathOf('destroyed-info')),
  destroyedList: (params: Query) =>
    ApiClient.get<Paged<DeletedStudent>>(pathOf('destroyed-list'), { params }),
  loadStudentTeachers: (id: Id) => ApiClient.get<StudentTeacher[]>(pathOf(id, 'teachers')),
  licenses: (id: Id) => ApiClient.get<StudentLicense[]>(pathOf(id, 'licenses')),

  updateOnTimePassword: (id: Id, body: { password: string; sendEmail: boolean }) =>
    ApiClient.put(pathOf(id, 'update-on-time-password'), body),
  /** The sheet that a new student takes home. */
  downloadOnTimePassword: (id: Id) =>
    ApiClient.get<Blob>(pathOf(id, 'documents', 'one-time-password'), file()),

  /** Staff get one list; the student gets the own documents apart from the school's. */
  documents: <List = StudentDocumentRecord[]>(id: Id, params?: Query) =>
    ApiClient.get<List>(pathOf(id, 'own-documents'), { params }),
  uploadDocument: (id: Id, form: FormData) =>
    ApiClient.post<StudentDocumentRecord>(pathOf(id, 'own-documents'), form, needsData),
  deleteDocument: (id: Id, documentId: Id) => ApiClient.delete(pathOf(id, 'own-documents', documentId)),
  downloadEducationContract: (id: Id, body: object = {}) =>
    ApiClient.post<StudentDocumentRecord>(pathOf(id, 'documents', 'contract'), body, needsData),
  createApologyLetter: (
    id: Id,
    body: { startTime: string; endTime: string; appointmentId: number; signatureId: number | null },
  ) => ApiClient.post<StudentDocumentRecord>(pathOf(id, 'documents', 'apology-letter'), body, needsData),
  /** The day as "yyyy-MM-dd". */
  fetchAppointmentsForDate: (id: Id, date: string) =>
    ApiClient.get<MissedAppointment[]>(pathOf(id, 'appointments'), {
      params: { date, forApologyLetter: true },
    }),
  createCertificate: (
    id: Id,
    body: { forLicense: string; signatureId: number | null; drivingLicenseNumber: string },
  ) => ApiClient.post<StudentDocumentRecord>(pathOf(id, 'documents', 'certificate'), body, needsData),
  downloadEducationReport: (id: Id, params: Query) =>
    ApiClient.get<Blob>(pathOf(id, 'documents', 'education-report'), file(params)),
  downloadEducationCertificate: (id: Id, params: Query) =>
    ApiClient.get<Blob>(pathOf(id, 'documents', 'education-certificate'), file(params)),
  setVaccinationStatus: (id: Id) => ApiClient.patch(pathOf(id, 'set-vaccination-status')),

  studentProgress: (
    id: Id,
    params?: { licenses?: number[]; withFutureAppointments?: boolean; extended?: boolean },
  ) => ApiClient.get<LicenseProgressRecord[]>(pathOf(id, 'licenses', 'progress'), { params }),
  studentProgressByLicense: (id: Id, licenseId: Id, params?: { extended?: boolean }) =>
    ApiClient.get<LicenseEducationProgress>(pathOf(id, 'licenses', licenseId, 'progress'), { params }),
  /** The appointments that would lose their licence, given those that the student keeps. */
  studentLicenseAppointmentsCount: (id: Id, licenseId: Id, params: { otherLicenses: number[] }) =>
    ApiClient.get<{ count: number }>(pathOf(id, 'licenses', licenseId, 'appointments-count'), { params }),
  /** One record with a `license`, else one per licence. */
  studentExamsProgress: <Exams = Sent<typeof LicenseStudent>[]>(id: Id, params?: { license?: number }) =>
    ApiClient.get<Exams>(pathOf(id, 'exam-results'), { params }),
  studentExamResults: (
    id: Id,
    body: LicenseOfEducation & { eventId: number | null; passedAt: string | null },
  ) => ApiClient.put<ExamResults>(pathOf(id, 'exam-results'), body, needsData),
  resetEducationStatus: (id: Id, body: LicenseOfEducation) =>
    ApiClient.put<ExamResults>(pathOf(id, 'reset-education-status'), body, needsData),
  /** An image's data URL; an empty text removes the signature. */
  setEducationSignature: (id: Id, body: { licenseId: number; educationSignature: string }) =>
    ApiClient.put<{ educationSignature: string | null }>(pathOf(id, 'education-signature'), body, needsData),
  setExaminingPeriodStartDate: (id: Id, body: { licenseId: number; date: string }) =>
    ApiClient.put(pathOf(id, 'set-examining-period-start-date'), body),
  setReadyForExam: (id: Id, licenseId: Id, status: boolean) =>
    ApiClient.patch(pathOf(id, 'licenses', licenseId, 'set-ready-for-exam'), { status }),
  setExamPriorityScore: (id: Id, licenseId: Id, score: number) =>
    ApiClient.patch(pathOf(id, 'licenses', licenseId, 'set-exam-priority-score'), { score }),
  setExamOrganization: (id: Id, body: { examOrganizationId: number | null }) =>
    ApiClient.patch(pathOf(id, 'set-exam-organization'), body),
  setHasGlasses: (id: Id, body: { status: boolean }) => ApiClient.put(pathOf(id, 'set-has-glasses'), body),
  setHasDocumentsComplete: (id: Id, body: { status: boolean }) =>
    ApiClient.put(pathOf(id, 'set-has-documents-complete'), body),
  setHasDocumentsApproved: (id: Id, body: { status: boolean }) =>
    ApiClient.put(pathOf(id, 'set-has-documents-approved'), body),
  studentsEvents: (id: Id, params: { withTrashed?: boolean; license?: number }) =>
    ApiClient.get<AppointmentRecord[]>(pathOf(id, 'events'), { params }),

  loadNotes: (id: Id) => ApiClient.get<StudentNote[]>(pathOf(id, 'notes')),
  createNote: (id: Id, body: { text: string }) =>
    ApiClient.post<StudentNote>(pathOf(id, 'notes'), body, needsData),
  updateNote: (id: Id, noteId: Id, body: { text: string }) =>
    ApiClient.put<StudentNote>(pathOf(id, 'notes', noteId), body, needsData),
  destroyNote: (id: Id, noteId: Id) => ApiClient.delete(pathOf(id, 'notes', noteId)),

  /** No day for all, or the first and the last, as "yyyy-MM-dd". */
  agenda: (id: Id, params: { startDates: string[]; type: string | null }) =>
    ApiClient.get<AppointmentRecord[]>(pathOf(id, 'agenda'), { params }),

  studentHistory: (id: Id, params?: Query) =>
    ApiClient.get<Sent<typeof StudentHistoryEntry>[]>(pathOf(id, 'history'), { params }),
  manualUpdateBalance: (
    id: Id,
    body: { type: 'manual_funded' | 'manual_withdrawn'; amount: number | null; note: string } & Query,
  ) => making(ApiClient.put(pathOf(id, 'update-manual-balance'), body)),
  buyLearningMaterials: (id: Id, body: { learningMaterialId: number }) =>
    ApiClient.post<Balance>(pathOf(id, 'buy', 'learning-material'), body),
  reactivateJoker: (id: Id) => ApiClient.call(pathOf(id, 'set-joker')),
  practiceRequests: (id: Id) =>
    ApiClient.get<{
      studentName: string
      totalBalance: number
      availableBalance: number
      requests: AppointmentRecord[]
    }>(pathOf(id, 'practice-requests')),
  priceLists: (id: Id) =>
    ApiClient.get<{ name: string; since: string; isCurrent: boolean; isScheduled: boolean }[]>(
      pathOf(id, 'price-lists'),
    ),
  removeScheduledPriceLists: (id: Id) => ApiClient.delete(pathOf(id, 'scheduled-price-lists')),
  basePayments: (id: Id) => ApiClient.get<BasePayment[]>(pathOf(id, 'base-payments')),
  /** The payments by the name of their licence. */
  markLicenseAsPaid: (id: Id, data: Record<string, BasePrices>) =>
    ApiClient.call(pathOf(id, 'base-payments'), { data }),
  payForLicense: (id: Id, body: object) => ApiClient.post(pathOf(id, 'pay-for-license'), body),
  unpaidStudents: (params?: Query) =>
    ApiClient.get<{ items: UnpaidStudent[]; count: number }>(pathOf('unpaid-students'), { params }),
  costsOverview: (id: Id, params: Query = {}) =>
    ApiClient.get<{ services: DeliveredService[]; payments: BalancePayment[] }>(
      pathOf(id, 'costs-overview'),
      {
        params,
      },
    ),
  costsOverviewPdf: (id: Id, params: Query = {}) =>
    ApiClient.get<Blob>(pathOf(id, 'costs-overview', 'export'), file(params)),
  sendNegativeBalanceReminder: (id: Id) => ApiClient.call(pathOf(id, 'notify', 'negative-balance')),

  services: (id: Id, params: Query = {}) => ApiClient.get<Service[]>(pathOf(id, 'services'), { params }),
  createService: (id: Id, body: object) => ApiClient.post<Service>(pathOf(id, 'services'), body, needsData),
  assignLicenseToService: (id: Id, serviceId: Id, body: { licenseId: number | null }) =>
    ApiClient.put<{ license: { name: string } }>(pathOf(id, 'services', serviceId), body, needsData),
  deleteService: (id: Id, serviceId: Id) => ApiClient.delete(pathOf(id, 'services', serviceId)),
  invoices: (id: Id) => ApiClient.get<Invoice[]>(pathOf(id, 'invoices')),
  updateInvoicingSettings: (
    id: Id,
    body: { isExcludeFromAutomation: boolean; invoiceAddressId: number | null },
  ) => ApiClient.patch<StudentRecord>(pathOf(id, 'update-invoicing-settings'), body, needsData),
  setDefaultInvoiceAddress: (id: Id, body: { invoice_address_id: number | null }) =>
    ApiClient.patch(pathOf(id, 'set-default-invoice-address'), body),
}
