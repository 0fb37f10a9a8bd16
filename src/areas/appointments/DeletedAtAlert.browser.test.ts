/*
 * Renders the alert of an archived entity in a real browser, with the services mocked, and follows
 * what a user reads and clicks. The first test covers the wording and who gets the button, the
 * second a restore that the server refuses because of overlapping lessons, the third a student who
 * comes back. Entities and the signed-in account live in shared stores, so they are set anew
 * before each test.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { Snackbar, StudentEntity } from '@/entities'
import { deleteAllEntities } from '@/entities/core'
import { ServiceError } from '@/services/answers'
import { AppointmentsApi } from '@/services/AppointmentsApi'
import { StudentsApi } from '@/services/StudentsApi'
import type { UserRecord } from '@/services/UserApi'
import { useAuthStore } from '@/stores/auth'
import DeletedAtAlert from './DeletedAtAlert.vue'

const answer = (data: unknown) => ({ data, status: 200, headers: {} }) as never
const signIn = (type: string) => useAuthStore().$patch({ authUser: { id: 1, type } as unknown as UserRecord })
const button = (name: string) => page.getByRole('button', { name, exact: true })
const lesson = { id: 9, type: 'PRACTICE', status: 'ACCEPTED', deletedAt: '2026-03-27 10:00:05' }

beforeEach(() => {
  deleteAllEntities()
  signIn('teacher')
})

// A requested lesson and a placeholder must not read as archived, which the lookahead (?!ARCHIVED)
// asserts. They get no button, and neither does a student.
it.each([
  ['teacher', lesson, /^ARCHIVED.* 27\.03\.2026 .*10:00:05/, 1],
  ['student', lesson, /^ARCHIVED/, 0],
  ['teacher', { ...lesson, status: 'REQUESTED' }, /^(?!ARCHIVED)/, 0],
  ['teacher', { ...lesson, type: 'PLACEHOLDER' }, /^(?!ARCHIVED)/, 0],
])('%s reads of %j: %s', async (user, entity, text, buttons) => {
  signIn(user)
  await render(DeletedAtAlert, { props: { entityType: 'event', entity } })
  await expect.element(page.getByRole('alert')).toHaveTextContent(text)
  expect(button('Unarchive').elements()).toHaveLength(buttons)
})

it('names what is in the way, and gives up where nothing is', async () => {
  // The id becomes the hour: lesson 3 starts at 13:00 and lesson 2 at 12:00, so the times in the
  // dialog tell which lessons it names.
  vi.spyOn(AppointmentsApi, 'get').mockImplementation(async (id) =>
    answer({ id, type: 'PRACTICE', start: `2026-03-27 1${id}:00:00` }),
  )
  const refusal = (...overlapIds: number[]) =>
    new ServiceError(422, { message: `Refused for ${overlapIds.length}`, params: { overlapIds } })
  const restore = vi.spyOn(AppointmentsApi, 'restore')
  restore
    .mockRejectedValueOnce(refusal(3, 2))
    .mockRejectedValueOnce(refusal(2))
    .mockRejectedValueOnce(refusal())
  await render(DeletedAtAlert, { props: { entityType: 'event', entity: lesson } })
  const dialog = page.getByRole('dialog')
  await button('Unarchive').click()
  await expect.element(dialog).toHaveTextContent(/Refused for 2.*13:00.*12:00/)
  await button('Try again').click()
  await expect.element(dialog).toHaveTextContent(/Refused for 1.*12:00/)
  await button('Try again').click()
  // The third refusal names no overlap: the dialog closes, and its message is the single one in
  // the snackbar.
  await expect.element(dialog).not.toBeInTheDocument()
  expect(Snackbar.all().map(({ message }) => message)).toEqual(['Refused for 0'])
})

it.each([
  ['as it is now', answer({ id: 5, firstName: 'Mila', deletedAt: null }), 'Mila'],
  ['also when it cannot be read', false as const, 'Mia'],
])('brings a student back, %s', async (_, read, firstName) => {
  StudentEntity.create([{ id: 5, firstName: 'Mia', deletedAt: lesson.deletedAt }])
  vi.spyOn(StudentsApi, 'restore').mockResolvedValue(answer({}))
  // The restore answers without a student, so the new name comes from this second read. When it
  // gives false, Mia stays and deletedAt is cleared all the same.
  vi.spyOn(StudentsApi, 'loadItem').mockResolvedValue(read)
  await render(DeletedAtAlert, { props: { entityType: 'student', entity: StudentEntity.find(5)! } })
  await button('Unarchive').click()
  await expect.poll(() => StudentEntity.find(5)).toMatchObject({ firstName, deletedAt: null })
})
