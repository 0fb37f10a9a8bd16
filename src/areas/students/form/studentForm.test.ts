/*
 * Checks the way of a student through the form: a record or the school's presets become the form's
 * values, and bodyOf turns these into the FormData that is sent. The expected bodies are complete,
 * so a field that is lost or added on the way fails a test. The templates for licences come from
 * the LicenseRequirement entity, which has to be filled before a form is made from a record.
 */
import { beforeEach, expect, test } from 'vitest'
import { LicenseRequirement } from '@/entities'
import { I18n } from '@/locales/I18n'
import type { StudentRecord } from '@/services/StudentsApi'
import { bodyOf, ofNewStudent, ofStudent, templatesFor } from './studentForm'

// Template 5 is switched off and fits licence 1 only; 6 is active and fits both. For licence 1
// this makes 6 the one to propose.
beforeEach(() => {
  LicenseRequirement.create([
    { id: 5, active: false, licenses: [1] },
    { id: 6, active: true, licenses: [1, 2] },
  ])
})

/**
 * A name that occurs twice would keep its last value only. The lists survive because each entry
 * has its index in its name.
 */
const sent = (body: FormData) => Object.fromEntries(body)

/** Texts and numbers that the form hands back as they came. */
const plain = {
  personalId: 'A-17',
  firstName: 'Mila',
  lastName: 'Meyer',
  birthName: 'Wolf',
  birthDate: '2008-04-15',
  placeOfBirth: 'Ulm',
  nationality: 'DE',
  gender: 'W',
  email: 'mila@example.com',
  emailOptional: 'meyer@example.com',
  phone: '0171 2345678',
  landline: '0731 12345',
  officeId: 2,
  maxLessonsAmountPerWeek: 3,
  maxLessonsAmountPerDay: 1,
  maxLessonsDurationPerDay: 90,
  educationStatus: 'learning',
  city: 'Ulm',
  street: 'Hauptstraße',
  houseNr: '4a',
  postcode: '89073',
}
/**
 * The service nests these under additionalDetails, but they are sent at the top level beside the
 * plain fields.
 */
const contract = {
  objectOfContract: 'REISSUE',
  drivingLicenseNumber: 'B072',
  drivingLicenseIssuedBy: 'Stadt Ulm',
  drivingLicenseIssuedOn: '2024-05-02',
  deficiencies: 'Knie',
}
/**
 * The licences are stored as 2, 1 to show that their order is kept, and only 2 has a template, so
 * that the form must find one for 1.
 */
const stored = {
  ...plain,
  id: 4,
  userId: 104,
  avatar: 'https://example.com/mila.png',
  active: true,
  quorvia: true,
  priceCategoryId: 3,
  licensesIds: [2, 1],
  licensesRequirements: [{ licenseId: 2, licenseRequirementId: 6 }],
  teachersIds: [7, 8],
  scheduledPriceCategory: { id: 9, scheduledFrom: '2027-01-01' },
  additionalDetails: {
    ...contract,
    ownsDrivingLicense: true,
    ownedLicenses: [4],
    wearsVisualAid: true,
    hasDeficiencies: true,
  },
} as unknown as StudentRecord

test.for([false, true])(
  'a student who is saved untouched keeps every field (by a teacher: %s)',
  (isTeacher) => {
    const body = bodyOf(ofStudent(stored), { isTeacher, student: stored, releaseUsedEmail: false })
    // FormData holds text, so a number such as the officeId 2 is expected as '2'.
    const texts = Object.entries({ ...plain, ...contract }).map(([name, value]) => [name, String(value)])
    // For a teacher the body leaves out quorvia and the price category altogether. The user's id
    // and the method PUT are there because a stored student was given.
    expect(sent(body)).toEqual({
      ...Object.fromEntries(texts),
      ...(!isTeacher && { quorvia: 'true', priceCategoryId: '3' }),
      active: 'true',
      generatePdf: 'true',
      'licensesIds[0]': '2',
      'licensesIds[1]': '1',
      'licensesRequirements[0][licenseId]': '2',
      'licensesRequirements[0][licenseRequirementId]': '6',
      'licensesRequirements[1][licenseId]': '1',
      // None was stored: the one that the form shows.
      'licensesRequirements[1][licenseRequirementId]': '6',
      'teachersIds[0]': '7',
      'teachersIds[1]': '8',
      scheduledPriceCategoryId: '9',
      scheduledPriceCategoryFrom: '2027-01-01',
      ownsDrivingLicense: 'true',
      'ownedLicenses[0]': '4',
      wearsVisualAid: 'true',
      hasDeficiencies: 'true',
      user_id: '104',
      _method: 'PUT',
    })
  },
)

test('a new student brings what the school presets, a typed 0, and an empty template for a licence that has none', () => {
  // A preset of 0 or null does not get into the body, whereas the 0 typed further down does.
  const school = {
    maxLessonsAmountPerWeek: 2,
    maxLessonsAmountPerDay: 0,
    maxLessonsDurationPerDay: null,
    isWithStripePayment: true,
  }
  const form = ofNewStudent(school, 3)
  // Licence 8 is named here alone, yet the body lists it under licensesIds as well: bodyOf derives
  // those ids from the requirements.
  form.licensesRequirements = [{ licenseId: 8, licenseRequirementId: null }]
  form.maxLessonsDurationPerDay = 0
  const body = bodyOf(form, { isTeacher: false, student: null, releaseUsedEmail: true })
  expect(sent(body)).toEqual({
    password: expect.stringMatching(/^.{8}$/),
    priceCategoryId: '3',
    maxLessonsAmountPerWeek: '2',
    maxLessonsDurationPerDay: '0',
    educationStatus: 'registered',
    active: 'true',
    quorvia: 'true',
    generatePdf: 'true',
    releaseUsedEmail: 'true',
    'licensesIds[0]': '8',
    'licensesRequirements[0][licenseId]': '8',
    'licensesRequirements[0][licenseRequirementId]': '',
  })
})

test.for([
  ['österreich ', 'AT'],
  ['AT', 'AT'],
  ['staatenlos', 'staatenlos'],
])('the nationality "%s" is sent as %s', ([typed, expected]) => {
  // Names of countries are matched in the current language, so it is set before the body is built.
  // Case and outer blanks do not matter, and a text that names no country is sent as typed.
  I18n.language = 'de'
  const form = { ...ofStudent(stored), nationality: typed! }
  const body = bodyOf(form, { isTeacher: false, student: stored, releaseUsedEmail: false })
  expect(body.get('nationality')).toBe(expected)
})

test('a template that was switched off stays with the students who have it, and is offered to nobody else', () => {
  const idsOf = (chosenId?: number) => templatesFor(1, chosenId).map(({ id }) => id)
  // Only the student who has template 5 is offered it, next to the active one; choosing 6 does not
  // list it twice.
  expect([idsOf(), idsOf(6), idsOf(5)]).toEqual([[6], [6], [5, 6]])
})
