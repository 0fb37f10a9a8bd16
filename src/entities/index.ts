import { AppointmentEntity } from './AppointmentEntity'
import { AppointmentRequest } from './AppointmentRequest'
import { ChatMessage } from './ChatMessage'
import { ChatParticipant } from './ChatParticipant'
import { ChatRoom } from './ChatRoom'
import { Child } from './Child'
import { EducationModel } from './EducationModel'
import { EventType } from './EventType'
import { HappyHour } from './HappyHour'
import { InsightsCategoryEntity } from './InsightsCategoryEntity'
import { InsightsEvaluation } from './InsightsEvaluation'
import { InsightsEvaluationItem } from './InsightsEvaluationItem'
import { InsightsItemEntity } from './InsightsItemEntity'
import { InsightsTemplate } from './InsightsTemplate'
import { InvoiceAddress } from './InvoiceAddress'
import { LearningMaterial } from './LearningMaterial'
import { LegacyEvent } from './LegacyEvent'
import { LessonType } from './LessonType'
import { License } from './License'
import { LicenseGroup } from './LicenseGroup'
import { LicenseRequirement } from './LicenseRequirement'
import { LicenseStudent } from './LicenseStudent'
import { MeetingPlace } from './MeetingPlace'
import { Notification } from './Notification'
import { Office } from './Office'
import { OneTimeProduct } from './OneTimeProduct'
import { Parent } from './Parent'
import { Payment } from './Payment'
import { PaymentCharge } from './PaymentCharge'
import { Payout } from './Payout'
import { PriceCategoryLessonTypeStatus } from './PriceCategoryLessonTypeStatus'
import { PrintMedia } from './PrintMedia'
import { ProductCategory } from './ProductCategory'
import { ProductPriceEntity } from './ProductPriceEntity'
import { Reservation } from './Reservation'
import { School } from './School'
import { SchoolNotificationSetting } from './SchoolNotificationSetting'
import { ServiceAppointment } from './ServiceAppointment'
import { Snackbar } from './Snackbar'
import { StudentDocument } from './StudentDocument'
import { StudentEntity } from './StudentEntity'
import { StudentHistoryEntry } from './StudentHistoryEntry'
import { StudentTeacher } from './StudentTeacher'
import { TeacherEntity } from './TeacherEntity'
import { TheoryTopic } from './TheoryTopic'
import { Transaction } from './Transaction'
import { VehicleEntity } from './VehicleEntity'
import { register } from './core'

export {
  AppointmentEntity,
  AppointmentRequest,
  ChatMessage,
  ChatParticipant,
  ChatRoom,
  Child,
  EducationModel,
  EventType,
  HappyHour,
  InsightsCategoryEntity,
  InsightsEvaluation,
  InsightsEvaluationItem,
  InsightsItemEntity,
  InsightsTemplate,
  InvoiceAddress,
  LearningMaterial,
  LegacyEvent,
  LessonType,
  License,
  LicenseGroup,
  LicenseRequirement,
  LicenseStudent,
  MeetingPlace,
  Notification,
  Office,
  OneTimeProduct,
  Parent,
  Payment,
  PaymentCharge,
  Payout,
  PriceCategoryLessonTypeStatus,
  PrintMedia,
  ProductCategory,
  ProductPriceEntity,
  Reservation,
  School,
  SchoolNotificationSetting,
  ServiceAppointment,
  Snackbar,
  StudentDocument,
  StudentEntity,
  StudentHistoryEntry,
  StudentTeacher,
  TeacherEntity,
  TheoryTopic,
  Transaction,
  VehicleEntity,
}

/** Relations and nested records find each type by its name, also when no screen has used it yet. */
for (const type of [
  AppointmentEntity,
  AppointmentRequest,
  ChatMessage,
  ChatParticipant,
  ChatRoom,
  Child,
  EducationModel,
  EventType,
  HappyHour,
  InsightsCategoryEntity,
  InsightsEvaluation,
  InsightsEvaluationItem,
  InsightsItemEntity,
  InsightsTemplate,
  InvoiceAddress,
  LearningMaterial,
  LegacyEvent,
  LessonType,
  License,
  LicenseGroup,
  LicenseRequirement,
  LicenseStudent,
  MeetingPlace,
  Notification,
  Office,
  OneTimeProduct,
  Parent,
  Payment,
  PaymentCharge,
  Payout,
  PriceCategoryLessonTypeStatus,
  PrintMedia,
  ProductCategory,
  ProductPriceEntity,
  Reservation,
  School,
  SchoolNotificationSetting,
  ServiceAppointment,
  Snackbar,
  StudentDocument,
  StudentEntity,
  StudentHistoryEntry,
  StudentTeacher,
  TeacherEntity,
  TheoryTopic,
  Transaction,
  VehicleEntity,
])
  register(type)
