import { tCount } from '@/locales/I18n'
import { Entity, boolean, money, text, value } from './core'
import { ProductCategory } from './ProductCategory'
import { addressOf, id, ids, key, optional, screenFlags, startedAt } from './shared'

/** How far a student is in a licence: what was driven, and what should be. */
export type LicenseProgress = Record<
  | `practice${'Normals' | 'Overlands' | 'Highways' | 'Nights' | 'Instructions' | 'RequiredMTLs'}${'Is' | 'Should'}`
  | 'practiceProgress',
  number
>

/** "17 years, 3 months" */
export function ageText({ y, m = 0 }: { y?: number; m?: number }) {
  return y === undefined ? '' : `${y} ${tCount('label.years', y)}, ${m} ${tCount('label.months', m)}`
}

/** The appointments at which a student passed the exams of a licence. */
interface PassedExams {
  practice_exam_event_id?: number | null
  mtl_exam_event_id?: number | null
}

/** The template that was chosen for a licence, and the exams that it asks for. */
export interface LicenseRequirements {
  licenseId: number
  licenseRequirementId: number
  theoryExamRequired?: boolean
  practiceExamRequired?: boolean
  mtlExamRequired?: boolean
}

/** What the education contract asks beyond the student's data. */
export interface ContractDetails {
  objectOfContract: string | null
  ownsDrivingLicense: boolean
  drivingLicenseNumber: string | null
  drivingLicenseIssuedBy: string | null
  drivingLicenseIssuedOn: string | null
  ownedLicenses: number[]
  wearsVisualAid: boolean
  hasDeficiencies: boolean
  deficiencies: string | null
}

export class StudentEntity extends Entity(
  'students',
  {
    /** Also the id that parents act under. */
    id: key(),
    ...screenFlags,
    /** The account, which names the student's realtime channel. */
    userId: id(),
    avatar: optional(),
    email: optional(),
    birthDate: optional(),
    /** Years and months. */
    age: value<{ y?: number; m?: number }>({}),
    firstName: text(),
    lastName: text(),
    fullName: text(),
    active: boolean(),
    /** One missed lesson can still be refunded with it. */
    joker: boolean(),
    vaccinationStatus: value<'' | 'REQUESTED' | 'APPROVED'>(''),
    licensesIds: ids(),
    licensesRequirements: value<LicenseRequirements[]>([]),
    licensesIdsWithTheoryExam: ids(),
    /** Null: nobody knows when the period began. */
    licensesIdsWithExaminingPeriodInWeeks: value<Record<number, number | null>>({}),
    /** Euros. */
    balance: money(null),
    /** The balance less what open requests hold. */
    availableBalance: money(null),
    oldSystemBalance: money(null),
    priceCategoryId: id(),
    phone: optional(),
    landline: optional(),
    street: optional(),
    houseNr: optional(),
    postcode: optional(),
    city: optional(),
    createdAt: text(startedAt),
    /** When the student was archived. */
    deletedAt: optional(),
    teachersIds: ids(),
    activeTeachersIds: ids(),
    hasOneTimePassword: boolean(),
    /** Books online and pays from the prepaid balance. */
    quorvia: boolean(),
    /** A first password is waiting to be replaced. The password itself is not kept. */
    oneTimePassword: { cast: Boolean },
    /** "registered", "learning" or "finished" */
    educationStatus: text(),
    loadingOneTimePasswordPDF: boolean(),
    isPushActive: boolean(),
    hasEmailNotifications: boolean(),
    hasGlasses: boolean(),
    hasDocumentsComplete: boolean(),
    hasDocumentsApproved: boolean(),
    hasNotes: boolean(),
    /** The place in the paged list, kept when the row is loaded again. */
    orderIndex: optional<number>(),
    isExcludedFromAutomation: boolean(),
    examOrganizationId: id(),
    examOrganization: optional<{ id: number; name: string; color: string }>(),
    /** Null: no limit. */
    maxLessonsAmountPerWeek: optional<number>(),
    maxLessonsAmountPerDay: optional<number>(),
    maxLessonsDurationPerDay: optional<number>(),
    progress: value<{ id: number; pivot: Partial<LicenseProgress> & PassedExams }[]>([]),
    invoiceAddressId: id(),
    createdBeforeBasePriceFeature: boolean(),
    servicesCount: optional<number>(),
    redazIdoVurezEnabled: boolean(),
    redazIdoVurezLicenseId: id(),
    educationStartedAt: optional(),
    /** Archiving now gives the school its credit back. */
    deletionWillRefundCredits: boolean(),
    createdUsingCredits: boolean(),
    hasInsightsEnabled: boolean(),
    licensesWithInsightsTemplate: value<{ licenseId: number; templateEnabledAt?: string | null }[]>([]),
    additionalDetails: optional<ContractDetails>(),
  },
  {
    state: () => ({ searchText: '', pagination: { currentPage: 1, from: 0, lastPage: 1, to: 0, total: 0 } }),
  },
) {
  get licenseProgress() {
    return this.progress.map(({ id, pivot }) => ({ license: id, progress: pivot }))
  }

  get categoryName() {
    return ProductCategory.find(this.priceCategoryId)?.name
  }

  get address() {
    return addressOf(this)
  }

  get isDeleted() {
    return Boolean(this.deletedAt)
  }

  get ageInYearsAndMonths() {
    return ageText(this.age)
  }

  /** The student's own address, in the form of those that invoices go to. */
  get invoiceAddress() {
    const { fullName, firstName, lastName, street, houseNr, postcode, city } = this
    return {
      id: null,
      name: fullName,
      clientFirstName: firstName,
      clientLastName: lastName,
      street,
      houseNr,
      postcode,
      city,
    }
  }
}
