/*
 * Drives the whole student form in a browser: refused fields, requests without an answer, a
 * removed price list, and what an instructor gets to see. Before each test the form is rendered
 * for an administrator with the same stored student, so a test begins with the form already open.
 * The spies replace the service, the messages are read from the Snackbar entity, and a change of
 * the signed-in user reaches the open form through the auth store.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { holdsChanges } from '@/composables/work'
import { License } from '@/entities/License'
import { Snackbar } from '@/entities/Snackbar'
import { ServiceError } from '@/services/answers'
import { StudentsApi, type StudentRecord } from '@/services/StudentsApi'
import type { UserRecord } from '@/services/UserApi'
import { useAuthStore } from '@/stores/auth'
import StudentForm from './StudentForm.vue'

/**
 * Holds only the fields that these tests need, hence the cast. Licence 1 and the planned price
 * list are there so that they can be removed.
 */
const student = {
  id: 4,
  licensesIds: [1],
  teachersIds: [],
  priceCategoryId: 1,
  scheduledPriceCategory: { id: 2, scheduledFrom: '2027-01-01' },
} as unknown as StudentRecord
const update = vi.spyOn(StudentsApi, 'update')
const saved = vi.fn()

beforeEach(async () => {
  // Messages are kept outside the form, and a test below counts exactly one, so those of earlier
  // tests have to go.
  Snackbar.create([])
  vi.spyOn(StudentsApi, 'loadItem').mockResolvedValue({ status: 200, data: student, headers: {} })
  useAuthStore().authUser = { id: 1, type: 'school-administrator' } as UserRecord
  await render(StudentForm, { props: { student, options: {}, saved } })
})

/**
 * Unlike submit(), requestSubmit() fires the submit event, without which the form's handler would
 * not run.
 */
const save = () => document.querySelector('form')!.requestSubmit()

test.for([
  ['phone', 'Personal info'],
  ['license.1.requirement', 'Education'],
  ['drivingLicenseNumber', 'Additional details'],
  ['scheduledPriceCategoryFrom', 'Payment'],
])('a refused %s is shown, whichever tab is open', async ([field, name]) => {
  // The phone is on the tab 'Personal info'. Another tab is opened first, so that the check cannot
  // pass merely because the right one was open already.
  if (field === 'phone') await page.getByRole('tab', { name: 'School' }).click()
  update.mockRejectedValueOnce(new ServiceError(422, { errors: { [field!]: ['Not like this'] } }))
  save()
  await expect.element(page.getByRole('tab', { name })).toHaveAttribute('aria-selected', 'true')
})

const click = async (tab: string, name: RegExp) => {
  await page.getByRole('tab', { name: tab }).click()
  await page.getByRole('button', { name }).click()
}

test.for([
  ['saving', 'update', save],
  ['the removal of a licence', 'studentLicenseAppointmentsCount', () => click('Education', /^Delete/)],
  ['the removal of a planned price list', 'removeScheduledPriceLists', () => click('Payment', /^Unschedule/)],
] as const)('%s that got no answer says so and changes nothing', async ([, request, act]) => {
  // These requests resolve to false when no answer came, rather than rejecting, so the form has to
  // look at the result.
  vi.spyOn(StudentsApi, request).mockResolvedValueOnce(false)
  await act()
  await expect.poll(() => Snackbar.all().length).toBe(1)
  expect(saved).not.toHaveBeenCalled()
})

test('a planned price list that was removed is no change that waits to be saved', async () => {
  const answer = { status: 200, data: null, headers: {} }
  vi.spyOn(StudentsApi, 'removeScheduledPriceLists').mockResolvedValueOnce(answer)
  await click('Payment', /^Unschedule/)
  await expect.element(page.getByRole('button', { name: /^Unschedule/ })).not.toBeInTheDocument()
  // The form differs from the record it was opened with once the plan is gone, but the service
  // knows of that already; nobody should be asked to save it.
  expect(holdsChanges()).toBe(false)
})

test('an instructor sees nothing of the office, and gives only the licences that they teach', async () => {
  // Waiting for the administrator's five tabs first makes sure that the two further down result
  // from the change of user.
  await expect.poll(() => page.getByRole('tab').elements().length).toBe(5)
  // The ids are B 1, A 2 and C 3. The student has B already and the instructor does not teach C,
  // which leaves A as the only option.
  License.create(['B', 'A', 'C'].map((name, index) => ({ id: index + 1, name })))
  useAuthStore().authUser = { id: 1, type: 'teacher', licensesIds: [1, 2] } as UserRecord
  await expect.poll(() => page.getByRole('tab').elements().length).toBe(2)
  await expect.element(page.getByRole('checkbox', { name: 'Active' })).not.toBeInTheDocument()
  await page.getByRole('tab', { name: 'Education' }).click()
  const picker = page.getByRole('combobox', { name: 'Categories' })
  await picker.click()
  const options = page.getByRole('option')
  await expect.element(options.first()).toBeVisible()
  expect(options.elements().map(({ textContent }) => textContent)).toEqual(['A'])
  await options.first().click()
  await expect.element(picker, { message: 'for the next one' }).toHaveFocus()
})
