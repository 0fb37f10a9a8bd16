import type { AppointmentEntity } from './AppointmentEntity'
import type { AppointmentRequest } from './AppointmentRequest'
import type { ChatMessage } from './ChatMessage'
import type { ChatParticipant } from './ChatParticipant'
import type { ChatRoom } from './ChatRoom'
import type { Child } from './Child'
import type { EducationModel } from './EducationModel'
import type { EventType } from './EventType'
import type { HappyHour } from './HappyHour'
import type { InsightsCategoryEntity } from './InsightsCategoryEntity'
import type { InsightsEvaluation } from './InsightsEvaluation'
import type { InsightsEvaluationItem } from './InsightsEvaluationItem'
import type { InsightsItemEntity } from './InsightsItemEntity'
import type { InsightsTemplate } from './InsightsTemplate'
import type { InvoiceAddress } from './InvoiceAddress'
import type { LearningMaterial } from './LearningMaterial'
import type { LegacyEvent } from './LegacyEvent'
import type { LessonType } from './LessonType'
import type { License } from './License'
import type { LicenseGroup } from './LicenseGroup'
import type { LicenseRequirement } from './LicenseRequirement'
import type { LicenseStudent } from './LicenseStudent'
import type { MeetingPlace } from './MeetingPlace'
import type { Notification } from './Notification'
import type { Office } from './Office'
import type { OneTimeProduct } from './OneTimeProduct'
import type { Parent } from './Parent'
import type { Payment } from './Payment'
import type { PaymentCharge } from './PaymentCharge'
import type { Payout } from './Payout'
import type { PriceCategoryLessonTypeStatus } from './PriceCategoryLessonTypeStatus'
import type { PrintMedia } from './PrintMedia'
import type { ProductCategory } from './ProductCategory'
import type { ProductPriceEntity } from './ProductPriceEntity'
import type { Reservation } from './Reservation'
import type { School } from './School'
import type { SchoolCreditsEntry } from './SchoolCreditsEntry'
import type { SchoolNotificationSetting } from './SchoolNotificationSetting'
import type { ServiceAppointment } from './ServiceAppointment'
import type { Snackbar } from './Snackbar'
import type { StudentDocument } from './StudentDocument'
import type { StudentEntity } from './StudentEntity'
import type { StudentHistoryEntry } from './StudentHistoryEntry'
import type { StudentTeacher } from './StudentTeacher'
import type { TeacherEntity } from './TeacherEntity'
import type { TheoryTopic } from './TheoryTopic'
import type { Transaction } from './Transaction'
import type { VehicleEntity } from './VehicleEntity'

/** Every entity type by its name. Relations look their other type up here, so types may refer to each other. */
export interface EntityTypes {
  appointments: AppointmentEntity
  appointmentsRequests: AppointmentRequest
  chatMessages: ChatMessage
  chatParticipants: ChatParticipant
  chatRooms: ChatRoom
  children: Child
  educationModels: EducationModel
  eventTypes: EventType
  'happy-hours': HappyHour
  InsightsCategories: InsightsCategoryEntity
  InsightsEvaluations: InsightsEvaluation
  InsightsEvaluationItems: InsightsEvaluationItem
  InsightsItems: InsightsItemEntity
  InsightsTemplates: InsightsTemplate
  invoiceAddresses: InvoiceAddress
  learningMaterial: LearningMaterial
  events: LegacyEvent
  lessonTypes: LessonType
  licenses: License
  licensesGroups: LicenseGroup
  LicenseRequirement: LicenseRequirement
  licensesStudent: LicenseStudent
  'meeting-places': MeetingPlace
  notifications: Notification
  offices: Office
  'one-time-product': OneTimeProduct
  parents: Parent
  payments: Payment
  payment_charges: PaymentCharge
  payouts: Payout
  schoolCreditsHistory: SchoolCreditsEntry
  priceCategoryLessonTypeStatuses: PriceCategoryLessonTypeStatus
  printMedia: PrintMedia
  productCategories: ProductCategory
  productPrices: ProductPriceEntity
  reservations: Reservation
  schools: School
  schoolsNotificationsSettings: SchoolNotificationSetting
  services: ServiceAppointment
  snackbars: Snackbar
  studentDocuments: StudentDocument
  students: StudentEntity
  studentHistory: StudentHistoryEntry
  student_teacher: StudentTeacher
  teachers: TeacherEntity
  theoryTopics: TheoryTopic
  transactions: Transaction
  vehicles: VehicleEntity
}
