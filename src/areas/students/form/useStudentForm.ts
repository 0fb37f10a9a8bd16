import { inject, provide, type InjectionKey } from 'vue'
import { personFields } from '@/composables/personFields'
import type { Inputs } from '@/composables/useForm'
import type { StudentFormData, StudentRecord } from '@/services/StudentsApi'
import type { StudentValues } from './studentForm'

/** What the tabs of the form share. */
interface Context {
  form: StudentValues
  /** The record as it is stored; none for a new student. */
  student: StudentRecord | null
  options: StudentFormData
  field: (name: keyof StudentValues) => { name: string; label: string; errorMessages: string[] }
  /** Puts in what is stored already: no change of the user's. */
  prefill: (values: Partial<StudentValues>) => void
  /** Puts an error on a field, or takes it away. */
  setError: (name: string, text?: string) => void
  /** A change that is stored at once, without saving the form. */
  changed: () => void
}

const key: InjectionKey<Context> = Symbol('student form')

export const provideStudentForm = (context: Context) => provide(key, context)

/** The inputs of the form: their labels and kinds. */
export const studentFields = {
  ...personFields,
  personalId: { label: 'form.student_ID' },
  password: { label: 'form.password_one_time' },
  educationStatus: { label: 'form.status' },
  maxLessonsAmountPerWeek: { label: 'form.max_practices_per_week' },
  maxLessonsAmountPerDay: { label: 'form.max_practices_per_day' },
  maxLessonsDurationPerDay: { label: 'form.max_duration_per_day' },
  licensesRequirements: { label: 'form.licenses' },
  drivingLicenseNumber: { label: 'label.driving_license_number' },
  drivingLicenseIssuedBy: { label: 'label.issued_by' },
  drivingLicenseIssuedOn: { label: 'label.issued_on' },
  ownedLicenses: { label: 'label.owned_licenses' },
  deficiencies: { label: 'label.deficiencies' },
  teachersIds: { label: 'label.teachers' },
  priceCategoryId: { label: 'form.price_category' },
  scheduledPriceCategoryId: { label: 'form.scheduled_price_category' },
  scheduledPriceCategoryFrom: { label: 'form.scheduled_price_category_from' },
} satisfies Inputs<StudentValues>

/** The form of the student in the dialog, for the inputs of a tab: `v-model="form.phone" v-bind="field('phone')"`. */
export const useStudentForm = () => inject(key)!
