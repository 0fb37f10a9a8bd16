import { inject, provide, type InjectionKey } from 'vue'
import { t } from '@/locales/I18n'
import type { StudentFormData, StudentRecord } from '@/services/StudentsApi'
import type { StudentValues } from './studentForm'

type Name = keyof StudentValues

/** What the tabs of the form share. */
interface Context {
  form: StudentValues
  /** The record as it is stored; none for a new student. */
  student: StudentRecord | null
  options: StudentFormData
  field: (name: Name) => { name: string; label: string; errorMessages: string[] }
  /** Puts an error on a field, or takes it away. */
  setError: (name: string, text?: string) => void
  /** A change that is stored at once, without saving the form. */
  changed: () => void
}

const key: InjectionKey<Context> = Symbol('student form')

export const provideStudentForm = (context: Context) => provide(key, context)

const labels: Partial<Record<Name, string>> = {
  personalId: 'form.student_ID',
  firstName: 'form.first_name',
  lastName: 'form.last_name',
  birthName: 'form.birth_name',
  placeOfBirth: 'form.place_of_birth',
  birthDate: 'form.birthday',
  nationality: 'form.nationality',
  gender: 'label.gender',
  email: 'form.email',
  emailOptional: 'form.email_opt',
  phone: 'form.phone_mobile',
  landline: 'form.phone_landline',
  password: 'form.password_one_time',
  street: 'form.street',
  houseNr: 'form.house',
  postcode: 'form.plz',
  city: 'form.city',
  educationStatus: 'form.status',
  maxLessonsAmountPerWeek: 'form.max_practices_per_week',
  maxLessonsAmountPerDay: 'form.max_practices_per_day',
  maxLessonsDurationPerDay: 'form.max_duration_per_day',
  licensesRequirements: 'form.licenses',
  drivingLicenseNumber: 'label.driving_license_number',
  drivingLicenseIssuedBy: 'label.issued_by',
  drivingLicenseIssuedOn: 'label.issued_on',
  ownedLicenses: 'label.owned_licenses',
  deficiencies: 'label.deficiencies',
  officeId: 'form.office',
  teachersIds: 'label.teachers',
  priceCategoryId: 'form.price_category',
  scheduledPriceCategoryId: 'form.scheduled_price_category',
  scheduledPriceCategoryFrom: 'form.scheduled_price_category_from',
}

interface Choice<Value> {
  value: Value
  title: string
}

/** The choices, and what was chosen before it left them: it can still be read, and taken off. */
export function withChosen<Value>(choices: Choice<Value>[], ...chosen: (Value | null)[]): Choice<Value>[] {
  const missing = chosen.filter((value) => value !== null && !choices.some((one) => one.value === value))
  return [...choices, ...missing.map((value) => ({ value: value!, title: t('label.no_longer_offered') }))]
}

/** The form of the student in the dialog, for the inputs of a tab: `v-model="form.phone" v-bind="bind('phone')"`. */
export function useStudentForm() {
  const context = inject(key)!
  return {
    ...context,
    bind: (name: Name) => ({ ...context.field(name), label: t(labels[name] ?? name) }),
  }
}
