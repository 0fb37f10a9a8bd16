import type { LicenseRequirements } from '@/entities/StudentEntity'
import type { UserType } from '@/entities/viewer'
import { ApiClient } from './http'
import type { TeacherPreferences, WorkHours } from './TeacherApi'

export type { UserType }

/** A further own account that the user may switch to on this device. */
export interface LinkedAccount {
  /** The account's user id. */
  id: number
  avatar: string | null
  name: string
  type: UserType
  accessToken: string
}

type OwnPreferences = Omit<TeacherPreferences, 'weeklyAvailableWorkHours' | 'customAvailableWorkHours'>

/** The signed-in user, with what the record of that type of person adds. */
export interface UserRecord extends Partial<OwnPreferences> {
  /** The person: for a student the student id. */
  id: number
  /** The account, which names the user's realtime channel. */
  userId: number
  type: UserType
  schoolId: number | null
  active: boolean
  firstName: string
  lastName: string
  fullName: string
  email: string
  avatar: string | null
  language: string
  city?: string | null
  emailVerifiedAt: string | null
  emailVerificationSent?: boolean
  isOneTimePassword?: boolean
  /** Students of age decide themselves which parents see their data. */
  is18yo?: boolean
  isLoggingEnabled?: boolean
  /** Among the administrators, the one whose school it is. */
  isSchoolOwner?: boolean
  privacyPolicyAccepted?: boolean
  hasPaymentAbility?: boolean
  isPaymentBonusApplied?: boolean
  licensesIds?: number[]
  /** Students: what each licence asks for. */
  licensesRequirements?: LicenseRequirements[]
  /** Students: the own instructors. */
  teachersIds?: number[]
  /** Students: null for no limit. */
  maxLessonsAmountPerWeek?: number | null
  maxLessonsAmountPerDay?: number | null
  maxLessonsDurationPerDay?: number | null
  unSeenMessagesCount?: number
  unreadNotificationsCount?: number
  unsignedDocumentsCount?: number
  balance?: number
  availableBalance?: number
  educationStatus?: string | null
  /** Students: an account at the outside learning platform. */
  hasRedazIdoVurez?: boolean
  /** The price list that lessons are charged by. */
  priceCategoryId?: number | null
  /** Parents: the child to act for at once. */
  onlyChildId?: number | null
  linkedAccounts?: LinkedAccount[]
  username?: string
  /** The dot beside the name; instructors have the colour in calendars too. */
  color?: string | null
  hasSignature?: boolean
  /** Students: whether notifications also come by e-mail. */
  hasEmailNotifications?: boolean
  birthDate?: string | null
  placeOfBirth?: string | null
  gender?: string | null
  emailOptional?: string | null
  phone?: string | null
  landline?: string | null
  street?: string | null
  houseNr?: string | null
  postcode?: string | null
  /** Instructors: where they work. */
  officeAddress?: Partial<Record<'street' | 'houseNr' | 'postcode' | 'city', string | null>> | null
  localeId?: number | null
  availableWorkHoursStartTime?: string | null
  availableWorkHoursEndTime?: string | null
  availableWorkDayHours?: Partial<Record<string, WorkHours>> | null
  /** Weeks ahead that students may book with this instructor; 0 for no limit. */
  bookingLimitMax?: number
}

interface NewPassword {
  username: string
  oldPassword: string
  password: string
  passwordConfirmation: string
  _method: 'PUT'
}

/** The signed-in user's own record. */
export const UserApi = {
  load: () => ApiClient.get<UserRecord>('/user', { isToldByCaller: true }),
  updateLanguage: (language: string) => ApiClient.patch('/user/language', { language }),
  profileActivation: (form: object) => ApiClient.call('/user/account-activation', form),
  resendEmailVerification: (form: object) => ApiClient.call('/user/resend-email-verification', form),
  updateGeneralInfo: (form: FormData) => ApiClient.call('/user/settings/general', form),
  resetPassword: (form: NewPassword) => ApiClient.call('/user/settings/reset-password', form),
  /** The stored signature as an image's data URL, empty without one. */
  getSignature: () => ApiClient.get<string | null>('/user/signature', { isOptional: true }),
  saveSignature: (signature: string, signatureType: string | null = null) =>
    ApiClient.call('/user/signature', { signature, signatureType }),
  deleteSignature: () => ApiClient.delete('/user/signature'),
}
