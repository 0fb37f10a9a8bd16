import { LicenseRequirement } from '@/entities/LicenseRequirement'
import { multipart } from '@/helpers/formData'
import { PasswordGenerator } from '@/helpers/PasswordGenerator'
import { countryOptions } from '@/locales/CountryNames'
import { I18n } from '@/locales/I18n'
import type { SchoolRecord } from '@/services/SchoolApi'
import type { StudentRecord } from '@/services/StudentsApi'

/** The requirements that a student must meet for a licence; without a template the service says what is missing. */
export interface ChosenLicense {
  licenseId: number
  licenseRequirementId: number | null
}

/** Empty for none. */
type Limit = number | null

const blank = {
  personalId: '',
  avatar: null as File | null,
  firstName: '',
  lastName: '',
  birthName: '',
  birthDate: '',
  placeOfBirth: '',
  /** The code of a country, or whatever was typed. */
  nationality: null as string | null,
  gender: null as string | null,
  email: '',
  emailOptional: '',
  phone: '',
  landline: '',
  password: '',
  officeId: null as number | null,
  priceCategoryId: null as number | null,
  maxLessonsAmountPerWeek: null as Limit,
  maxLessonsAmountPerDay: null as Limit,
  maxLessonsDurationPerDay: null as Limit,
  educationStatus: 'registered',
  city: '',
  street: '',
  houseNr: '',
  postcode: '',
  /** The chosen licences in their order. */
  licensesRequirements: [] as ChosenLicense[],
  teachersIds: [] as number[],
  active: true,
  quorvia: true,
  sendEmail: false,
  generatePdf: true,
  scheduledPriceCategoryId: null as number | null,
  scheduledPriceCategoryFrom: '',
  objectOfContract: '',
  ownsDrivingLicense: false,
  drivingLicenseNumber: '',
  drivingLicenseIssuedBy: '',
  drivingLicenseIssuedOn: '',
  ownedLicenses: [] as number[],
  wearsVisualAid: false,
  hasDeficiencies: false,
  deficiencies: '',
}

export type StudentValues = typeof blank

export const newPassword = () => PasswordGenerator.generate(8)

type Limits = Partial<
  Record<'maxLessonsAmountPerWeek' | 'maxLessonsAmountPerDay' | 'maxLessonsDurationPerDay', number | null>
>

/** The service keeps 0 for no limit. */
const limitsOf = (record: Limits) => ({
  maxLessonsAmountPerWeek: record.maxLessonsAmountPerWeek || null,
  maxLessonsAmountPerDay: record.maxLessonsAmountPerDay || null,
  maxLessonsDurationPerDay: record.maxLessonsDurationPerDay || null,
})

export function ofNewStudent(
  school: Limits & Pick<SchoolRecord, 'isWithStripePayment'>,
  priceCategoryId: number | null,
): StudentValues {
  return {
    ...blank,
    ...limitsOf(school),
    password: newPassword(),
    quorvia: school.isWithStripePayment,
    priceCategoryId,
  }
}

export function ofStudent(student: StudentRecord): StudentValues {
  const { licensesIds, licensesRequirements, scheduledPriceCategory, additionalDetails } = student
  const stored: Record<string, unknown> = {
    ...student,
    ...additionalDetails,
    avatar: null,
    password: '',
    quorvia: Boolean(student.quorvia),
    ...limitsOf(student),
    licensesRequirements: (licensesIds ?? []).map(
      (licenseId) =>
        licensesRequirements?.find((row) => row.licenseId === licenseId) ?? {
          licenseId,
          licenseRequirementId: null,
        },
    ),
    scheduledPriceCategoryId: scheduledPriceCategory?.id,
    scheduledPriceCategoryFrom: scheduledPriceCategory?.scheduledFrom,
  }
  return Object.fromEntries(
    Object.entries(blank).map(([name, initial]) => [name, stored[name] ?? initial]),
  ) as StudentValues
}

/** The templates that the school uses for a licence, and the one that a student has, whether still used or not. */
export const templatesFor = (licenseId: number, chosenId?: number | null) =>
  LicenseRequirement.all().filter(
    ({ id, active, licenses }) => id === chosenId || (active && licenses.includes(licenseId)),
  )

/** A country may be chosen or typed out: both mean its code. */
function nationalityOf({ nationality }: StudentValues) {
  const typed = nationality?.trim().toLowerCase()
  const country = countryOptions(I18n.language).find(({ title }) => title.toLowerCase() === typed)
  return country?.value ?? nationality
}

/** Left alone by the service when an instructor saves. */
const decidedByTheOffice: readonly string[] = ['quorvia', 'priceCategoryId']

interface Sender {
  isTeacher: boolean
  /** The record that is changed; none for a new student. */
  student: StudentRecord | null
  /** A deleted student's e-mail address may be taken over. */
  releaseUsedEmail: boolean
}

/** Every field goes along, seen or not: the service takes one that is missing as emptied. */
export function bodyOf(form: StudentValues, { isTeacher, student, releaseUsedEmail }: Sender): FormData {
  const licensesRequirements = form.licensesRequirements.map(({ licenseId, licenseRequirementId }) => ({
    licenseId,
    licenseRequirementId: licenseRequirementId ?? templatesFor(licenseId)[0]?.id ?? null,
  }))
  const record = {
    ...form,
    // A limit of 0 is one.
    maxLessonsAmountPerWeek: form.maxLessonsAmountPerWeek?.toString(),
    maxLessonsAmountPerDay: form.maxLessonsAmountPerDay?.toString(),
    maxLessonsDurationPerDay: form.maxLessonsDurationPerDay?.toString(),
    nationality: nationalityOf(form),
    licensesIds: licensesRequirements.map(({ licenseId }) => licenseId),
    licensesRequirements,
    releaseUsedEmail,
    user_id: student?.userId,
  }
  const sent = Object.entries(record)
    .filter(([name]) => !(isTeacher && decidedByTheOffice.includes(name)))
    .map(([name, value]) => [name, value === true ? 'true' : value] as const)
  const body = multipart(Object.fromEntries(sent), student ? 'PUT' : undefined)
  licensesRequirements.forEach(({ licenseRequirementId }, index) => {
    if (!licenseRequirementId) body.set(`licensesRequirements[${index}][licenseRequirementId]`, '')
  })
  return body
}
