/** All that the students directory shows of one student, in one answer. */
export interface StudentFileRecord {
  id: number
  active: boolean
  avatar: string | null
  fullName: string
  /** A two-letter country code; older records hold what somebody typed. */
  nationality: string | null
  /** As it is shown. */
  birthDate: string | null
  /** Whole years, and the months beyond them. */
  age: { y?: number; m?: number }
  fullAddress: string
  email: string | null
  phone: string | null
  isPushActive: boolean
  hasEmailNotifications: boolean
  examOrganization: { name: string; color: string } | null
  /** "M", "W" or "D"; empty when nobody asked. */
  gender: string
  /** "registered", "learning" or "finished" */
  educationStatus: string
  educationStartedAt: string | null
  hasGlasses: boolean
  hasDocumentsComplete: boolean
  /** The authority lets the student into the exams. */
  hasDocumentsApproved: boolean
  /** The student books and pays online. */
  quorvia: boolean
  hasPaymentAbility: boolean
  redazIdoVurezEnabled: boolean
  redazIdoVurezLicense: LearningPlatformLicense | null
  createdAt: string
  createdUsingCredits: boolean
  /** Archiving now gives the school its credit back. */
  deletionWillRefundCredits: boolean
  /** Euros, as all amounts here. */
  balance: number
  availableBalance: number
  costsOverview: { payments: number; servicesCosts: number }
  isExcludedFromAutomation: boolean
  /** Services that no invoice names yet. */
  servicesCount: number
  invoiceAddress: string | null
  priceLists: StudentPriceList[]
  /** By licence id. */
  lessonPrices: Record<number, LessonPrice[]>
  licenses: StudentFileLicense[]
  /** By licence id. Null: nobody knows when the period began. */
  licensesIdsWithExaminingPeriodInWeeks: Record<number, number | null>
  office: string | null
  /** Null: no limit. */
  maxLessonsAmountPerWeek: number | null
  maxLessonsAmountPerDay: number | null
  maxLessonsDurationPerDay: number | null
  mobileDevices: number
  elternAccounts: number
  isPaymentBonusApplied: boolean
  paymentBonusAppliedAt: string | null
  notes: { id: number; text: string }[]
  teachers: { id: number; fullName: string; avatar: string | null; active: boolean }[]
}

export interface StudentFileLicense {
  id: number
  name: string
  theoryExamRequired: boolean
  practiceExamRequired: boolean
  theoryExamPassedAt: string | null
  practiceExamPassedAt: string | null
  examiningPeriodStartedAt: string | null
  forTheoryExam: boolean
  forPractice: boolean
  /** Lessons for it are evaluated. */
  hasInsights: boolean
}

interface StudentPriceList {
  id: number
  name: string
  since: string
  isCurrent: boolean
  isScheduled: boolean
}

interface LessonPrice {
  /** A key, such as "lesson_type.normal". */
  name: string
  value: number
  event_type_id: string
  group: string
}

/** The student's access to the outside learning platform. */
interface LearningPlatformLicense {
  code: string
  assignedAt: string
  lastActivityInDays: number
  lastProgressUpdate: string
  /** Percent. */
  progressByTopics: number | null
  progressByFlashcards: number | null
  progressByExams: number | null
}
