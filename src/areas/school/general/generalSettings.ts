/*
 * Turns the school's record into the values of a form, and describes that form: labels and input
 * types, groups of fields, and the tabs that they are spread over. The names of the fields are set
 * in generalSettings, and the labels are checked against them through GeneralSettings. The
 * patterns in tabs are mere text to the compiler, so a field that is renamed or added must be
 * followed up there by hand.
 */
import type { ErrorTab } from '@/composables/useErrorTabs'
import type { Inputs } from '@/composables/useForm'
import type { SchoolRecord } from '@/services/SchoolApi'

/** What the form edits, in the order in which it is sent. */
export const generalSettings = (school: SchoolRecord) => ({
  name: school.name,
  representedBy: school.representedBy ?? '',
  mainDrivingInstructor: school.mainDrivingInstructor ?? '',
  headquarters: school.headquarters ?? '',
  enabledLocales: [...(school.enabledLocales ?? [])],
  /** Only a new logo: without one the service keeps the stored. */
  avatar: null as File | null,
  phone: school.phone ?? '',
  mobile: school.mobile ?? '',
  fax: school.fax ?? '',
  invoiceStreet: school.invoiceStreet ?? '',
  invoiceHouseNr: school.invoiceHouseNr ?? '',
  invoicePostcode: school.invoicePostcode ?? '',
  invoiceCity: school.invoiceCity ?? '',
  mainStreet: school.mainStreet,
  mainHouseNr: school.mainHouseNr,
  mainPostcode: school.mainPostcode,
  mainCity: school.mainCity,
  lat: school.lat ?? '',
  long: school.long ?? '',
  facebookLink: school.facebookLink ?? '',
  instagramLink: school.instagramLink ?? '',
  lessonDuration: school.lessonDuration ?? 45,
  normalLessonDuration: school.normalLessonDuration ?? 45,
  specialLessonDuration: school.specialLessonDuration ?? 45,
  includeMissedLessonsInWorkingTime: school.includeMissedLessonsInWorkingTime,
  bank: school.bank ?? '',
  iban: school.iban ?? '',
  blz_bic: school.blz_bic ?? '',
  taxNumber: school.taxNumber ?? '',
  vatIdNumber: school.vatIdNumber ?? '',
  creditorIdNumber: school.creditorIdNumber ?? '',
})

/**
 * Derived from the function, so a new field belongs to the type at once.
 */
type GeneralSettings = ReturnType<typeof generalSettings>

/**
 * The check with satisfies keeps the exact keys, so a lookup of a name that is not listed fails to
 * compile. The locales, the logo, the durations and the switch for missed lessons have no entry
 * here. Both addresses use the same four labels, and only the titles in addresses tell them apart.
 */
export const labels = {
  name: { label: 'form.name' },
  representedBy: { label: 'form.represented_by' },
  mainDrivingInstructor: { label: 'form.main_driving_instructor' },
  headquarters: { label: 'form.headquarters' },
  phone: { label: 'form.phone_landline', type: 'tel' },
  mobile: { label: 'form.phone_mobile', type: 'tel' },
  fax: { label: 'form.fax', type: 'tel' },
  invoiceStreet: { label: 'form.street' },
  invoiceHouseNr: { label: 'form.house' },
  invoicePostcode: { label: 'form.plz' },
  invoiceCity: { label: 'form.city' },
  mainStreet: { label: 'form.street' },
  mainHouseNr: { label: 'form.house' },
  mainPostcode: { label: 'form.plz' },
  mainCity: { label: 'form.city' },
  lat: { label: 'form.lat' },
  long: { label: 'form.long' },
  facebookLink: { label: 'form.facebook_link' },
  instagramLink: { label: 'form.instagram_link' },
  bank: { label: 'form.bankName' },
  iban: { label: 'form.iban' },
  blz_bic: { label: 'form.blz_bic' },
  taxNumber: { label: 'form.tax_number' },
  vatIdNumber: { label: 'form.vat_id_number' },
  creditorIdNumber: { label: 'form.creditor_id_number' },
} satisfies Inputs<GeneralSettings>

/**
 * The pattern of the contacts tab repeats these names, so change both together.
 */
export const contacts = ['phone', 'mobile', 'fax'] as const
/**
 * Repeated in the pattern of the bank tab, which must be kept in step.
 */
export const finances = ['bank', 'iban', 'blz_bic', 'taxNumber', 'vatIdNumber', 'creditorIdNumber'] as const
/**
 * The address tab takes its fields from here, so a field that is added to a group is known to that
 * tab without another change.
 */
export const addresses = [
  {
    title: 'settings.invoice_address',
    fields: ['invoiceStreet', 'invoiceHouseNr', 'invoicePostcode', 'invoiceCity'],
  },
  { title: 'settings.main_address', fields: ['mainStreet', 'mainHouseNr', 'mainPostcode', 'mainCity'] },
] as const

/**
 * Between them, fields and uncounted place each value of the form in exactly one tab; the tab for
 * documents has none. The first pattern has no "$" at its end, so it also matches longer names
 * that begin like its own, such as enabledLocales.0 for one entry of the list. The other patterns
 * match whole names only: phone fits, but phone.0 would not.
 */
export const tabs: ErrorTab[] = [
  {
    value: 'general',
    title: 'label.general',
    fields: ['name', 'avatar'],
    uncounted: /^(representedBy|mainDrivingInstructor|headquarters|enabledLocales)/,
  },
  { value: 'contacts', title: 'label.contact', fields: [], uncounted: /^(phone|mobile|fax)$/ },
  {
    value: 'address',
    title: 'label.address',
    fields: addresses.flatMap(({ fields }) => fields),
    uncounted: /^(lat|long|facebookLink|instagramLink)$/,
  },
  {
    value: 'calculation',
    title: 'label.calculation',
    fields: ['lessonDuration'],
    uncounted: /^(normalLessonDuration|specialLessonDuration|includeMissedLessonsInWorkingTime)$/,
  },
  { value: 'documents', title: 'label.general_documents', fields: [] },
  {
    value: 'bank',
    title: 'label.finances',
    fields: [],
    uncounted: /^(bank|iban|blz_bic|taxNumber|vatIdNumber|creditorIdNumber)$/,
  },
]
