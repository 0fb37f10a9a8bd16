import type * as all from './all'

/** Every entity type by its name. Relations look their other type up here, so types may refer to each other. */
export interface EntityTypes {
  appointments: all.AppointmentEntity
  appointmentsRequests: all.AppointmentRequest
  chatMessages: all.ChatMessage
  chatParticipants: all.ChatParticipant
  chatRooms: all.ChatRoom
  children: all.Child
  educationModels: all.EducationModel
  eventTypes: all.EventType
  'happy-hours': all.HappyHour
  InsightsCategories: all.InsightsCategoryEntity
  InsightsEvaluations: all.InsightsEvaluation
  InsightsEvaluationItems: all.InsightsEvaluationItem
  InsightsItems: all.InsightsItemEntity
  InsightsTemplates: all.InsightsTemplate
  invoiceAddresses: all.InvoiceAddress
  learningMaterial: all.LearningMaterial
  events: all.LegacyEvent
  lessonTypes: all.LessonType
  licenses: all.License
  licensesGroups: all.LicenseGroup
  LicenseRequirement: all.LicenseRequirement
  licensesStudent: all.LicenseStudent
  'meeting-places': all.MeetingPlace
  notifications: all.Notification
  offices: all.Office
  'one-time-product': all.OneTimeProduct
  parents: all.Parent
  payments: all.Payment
  payment_charges: all.PaymentCharge
  payouts: all.Payout
  schoolCreditsHistory: all.SchoolCreditsEntry
  priceCategoryLessonTypeStatuses: all.PriceCategoryLessonTypeStatus
  printMedia: all.PrintMedia
  productCategories: all.ProductCategory
  productPrices: all.ProductPriceEntity
  reservations: all.Reservation
  schools: all.School
  schoolsNotificationsSettings: all.SchoolNotificationSetting
  services: all.ServiceAppointment
  snackbars: all.Snackbar
  studentDocuments: all.StudentDocument
  students: all.StudentEntity
  studentHistory: all.StudentHistoryEntry
  student_teacher: all.StudentTeacher
  teachers: all.TeacherEntity
  theoryTopics: all.TheoryTopic
  transactions: all.Transaction
  vehicles: all.VehicleEntity
}
