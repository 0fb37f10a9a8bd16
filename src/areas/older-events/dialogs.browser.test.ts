/*
 * Takes the older event dialogs through a browser, from the store's eventOpenAction to the calls
 * on EventsApi, which are replaced by spies where a test needs answers. Before each test the
 * entities are emptied and filled again with one instructor, one student, two licences and two
 * lesson types, and an administrator is signed in. A test that needs another user signs in again
 * before it renders. Fields and buttons are mostly found by their translation keys.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { config, render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { createMemoryHistory, createRouter } from 'vue-router'
import {
  EventType,
  LegacyEvent,
  LessonType,
  License,
  ProductPriceEntity,
  StudentEntity,
  TeacherEntity,
} from '@/entities'
import { deleteAllEntities } from '@/entities/core'
import { t } from '@/locales/I18n'
import { ServiceError } from '@/services/answers'
import { EventsApi } from '@/services/EventsApi'
import type { UserRecord } from '@/services/UserApi'
import { useAuthStore } from '@/stores/auth'
import { CreateEventModal, StudentCreateEventModal, TeacherCreateEventModal } from '.'
import PracticeCalculations from './PracticeCalculations.vue'
import { useOlderEventsStore } from './useOlderEventsStore'

const [B, B197] = [1, 2]
const [normal, exam] = [11, 12]
const [anna, fischer] = [21, 31]
const slot = { date: '2030-12-10', startTime: '10:00', duration: 100 }

/**
 * Patches the user straight into the auth store, without a login request. The cast is needed
 * because only the few members used here are given.
 */
const signIn = (type: string, id: number) =>
  useAuthStore().$patch({
    authUser: { id, type, teachersIds: [fischer] } as unknown as UserRecord,
  })

beforeEach(() => {
  // Comes before the create calls below, so that no events or changed balances of an earlier test
  // remain.
  deleteAllEntities()
  config.global.plugins.push(
    createRouter({
      history: createMemoryHistory(),
      routes: [{ path: '/', component: { render: () => null } }],
    }),
  )
  signIn('school-administrator', 1)
  EventType.create(
    (['OFFTIME', 'PLACEHOLDER', 'PRACTICE'] as const).map((id) => ({ id, bodyColor: '#00695C' })),
  )
  License.create([
    { id: B, name: 'B' },
    { id: B197, name: 'B197' },
  ])
  LessonType.create([
    { id: normal, eventTypeId: 'PRACTICE', group: 'normal', name: 'lesson_type.normal' },
    { id: exam, eventTypeId: 'PRACTICE', group: 'exam', name: 'lesson_type.exam' },
  ])
  TeacherEntity.create([
    {
      id: fischer,
      fullName: 'Felix Fischer',
      lessonDuration: 45,
      licensesIds: [B, B197],
      active: true,
      studentCanCreatePractice: true,
    },
  ])
  StudentEntity.create([{ id: anna, fullName: 'Anna Arndt', licensesIds: [B, B197], teachersIds: [fischer] }])
})

const field = (key: string) => page.getByLabelText(t(key), { exact: true })
const button = (key: string) => page.getByRole('button', { name: t(key), exact: true })
const dialog = () => page.getByRole('dialog')

/** Opened, with its cursor where something is missing: that comes last, and closes menus. */
async function show(event: Parameters<ReturnType<typeof useOlderEventsStore>['eventOpenAction']>[0]) {
  useOlderEventsStore().eventOpenAction(event)
  await render(CreateEventModal)
  await expect.element(dialog()).toBeVisible()
  // Endless animations have an endTime of Infinity and would keep the wait from ever finishing, so
  // only those that come to an end are waited for.
  const isEnding = ({ effect }: Animation) => effect?.getComputedTiming().endTime !== Infinity
  await expect.poll(() => document.getAnimations().filter(isEnding)).toEqual([])
}

async function choose(key: string, option: string) {
  // Focus and the arrow key open the list without a click on the field; the option itself is then
  // clicked.
  field(key).element().focus()
  await userEvent.keyboard('{ArrowDown}')
  await page.getByRole('option', { name: option, exact: true }).click()
}

it('nothing shows before the flag is set', async () => {
  await render(CreateEventModal)
  await expect.element(dialog()).not.toBeInTheDocument()
  useOlderEventsStore().eventOpenAction(slot)
  await expect.element(dialog()).toBeVisible()
})

it('instructor, lessons and end go together', async () => {
  await show({ ...slot, type: 'PRACTICE' })
  await choose('form.teacher', 'Felix Fischer')
  // The slot of 100 minutes holds more than two lessons of 45, so it becomes three. These take 135
  // minutes, and 10:00 turns into an end at 12:15.
  await expect.element(field('form.lessons_amount')).toHaveValue('3')
  await expect.element(field('label.end')).toHaveValue('12:15')
  // Two lessons are left, 90 minutes, so the end moves back to 11:30.
  await button(`− ${t('form.lessons_amount')}`).click()
  await expect.element(field('label.end')).toHaveValue('11:30')
})

it('manual gears are for normal lessons of one licence', async () => {
  // Starts with licence B197 and no lesson type, so the first type on offer is filled in and the
  // box for manual gears shows. An exam belongs to neither of the groups that canBeManual accepts.
  await show({ ...slot, type: 'PRACTICE', teacherId: fischer, studentsIds: [anna], licenseId: B197 })
  const manual = page.getByLabelText('Schalterstunde')
  await expect.element(manual).toBeVisible()
  await choose('form.lesson_type', 'Exam')
  await expect.element(manual).not.toBeInTheDocument()
})

it('with no licence left that may ask, nobody is told of a placeholder', async () => {
  const licenses = { allowedLicenses: [B], notificationLicenses: [B] }
  await show({ ...slot, type: 'PLACEHOLDER', teacherId: fischer, ...licenses })
  await expect.element(field('form.notifications')).toHaveValue('B')
  // B is already chosen, so picking it again takes it away. That empties allowedLicenses,
  // whereupon follow empties notificationLicenses too.
  await choose('form.licence', 'B')
  await expect.element(field('form.notifications')).toHaveValue('')
})

const answer = <T>(data: T) => ({ data, status: 200, headers: {} })
const refusal = new ServiceError(422, {
  message: 'Das Fahrzeug ist vergeben.',
  overlappingVehicles: [{ teacherName: 'Sara Schulz', teacherPhone: '0171 23' }],
})

it.each([
  { user: 'school-administrator', id: 1, modal: CreateEventModal, type: 'OFFTIME' as const },
  { user: 'teacher', id: fischer, modal: TeacherCreateEventModal, type: 'OFFTIME' as const },
  { user: 'student', id: anna, modal: StudentCreateEventModal, type: 'PRACTICE' as const },
])('$user: what is refused stays open, and can be created then', async ({ user, id, modal, type }) => {
  signIn(user, id)
  const store = vi.spyOn(EventsApi, 'store').mockReset()
  // Three attempts get three different answers: an error with a message, a plain false, and at
  // last the stored event. The first two must leave the dialog open and no event in the store.
  store.mockRejectedValueOnce(refusal).mockResolvedValueOnce(false)
  store.mockResolvedValueOnce(answer({ id: 9, eventType: type }))
  useOlderEventsStore().eventOpenAction({ ...slot, teacherId: fischer, licenseId: B })
  await render(modal)

  await button('btn.ok').click()
  await expect
    .element(page.getByRole('alert').filter({ hasText: refusal.message }))
    .toHaveTextContent('Sara Schulz - 0171 23')
  await button('btn.ok').click()
  // The dialog looks the same before and after the second attempt, so the test waits for the call
  // itself and then for the button to be enabled again. Otherwise the third click could come too
  // early.
  await expect.poll(() => store.mock.calls.length).toBe(2)
  await expect.element(button('btn.ok')).toBeEnabled()
  expect(LegacyEvent.all()).toEqual([])

  await button('btn.ok').click()
  await expect.element(dialog()).not.toBeInTheDocument()
  expect(LegacyEvent.find(9)).toMatchObject({ eventType: type })
  // The start is put together from the date and the start time of the slot, with seconds added.
  expect(store.mock.lastCall).toMatchObject([{ type, teacherId: fischer, start: '2030-12-10 10:00:00' }])
})

it('an off-time goes only when the placeholder that it becomes is stored', async () => {
  // The first attempt to store the placeholder is refused, and the second gets its answer further
  // below, once the off-time is known to be still there.
  const create = vi.spyOn(EventsApi, 'store').mockReset().mockRejectedValueOnce(refusal)
  const remove = vi.spyOn(EventsApi, 'delete').mockResolvedValue(answer([]))
  const [offtime] = LegacyEvent.insert({
    id: 9,
    eventType: 'OFFTIME',
    teacherId: fischer,
    start: '2030-12-10 10:00:00',
    duration: 90,
  })
  useOlderEventsStore().eventOpenAction(offtime!)
  await render(CreateEventModal)
  await button('event_type.PLACEHOLDER').click()
  await button('btn.ok').click()
  await expect.element(page.getByText(refusal.message)).toBeVisible()
  // Storing has to come before deleting: if the off-time went first, a refusal would leave the
  // instructor with neither event.
  expect(remove).not.toHaveBeenCalled()
  expect(LegacyEvent.all()).toHaveLength(1)

  create.mockResolvedValueOnce(answer({ id: 10, eventType: 'PLACEHOLDER' }))
  await button('btn.ok').click()
  await expect.poll(() => LegacyEvent.all().map(({ id }) => id)).toEqual([10])
  // Exactly one deletion, with the id of the off-time, although the button was pressed twice.
  expect(remove).toHaveBeenCalledExactlyOnceWith(9)
})

it('what others have changed is read anew before anything is written over it', async () => {
  const row = { id: 9, eventType: 'OFFTIME', teacherId: fischer, start: '2030-12-10 10:00:00', duration: 90 }
  // The answer differs from the inserted row only in its eventText, so the text in the field
  // proves that the dialog took over the fresh event.
  vi.spyOn(EventsApi, 'get').mockResolvedValue(answer({ event: { ...row, eventText: 'Urlaub' } }))
  const store = useOlderEventsStore()
  store.eventOpenAction(LegacyEvent.insert(row)[0]!)
  await render(CreateEventModal)
  // Set by hand, in place of a message that someone else has edited the event. It brings up the
  // refresh button, which must be gone after the reading.
  store.updatedType = 'edited'
  await button('btn.refresh').click()
  await expect.element(field('form.text')).toHaveValue('Urlaub')
  await expect.element(button('btn.refresh')).not.toBeInTheDocument()
})

it('a lesson says what it costs and leaves', async () => {
  StudentEntity.update(anna, { balance: 50, priceCategoryId: 5 })
  // The price is found through the student's price category, the licence and the lesson type, so
  // all three must match the lesson below.
  ProductPriceEntity.create([{ id: 1, priceCategoryId: 5, licenseId: B, productId: normal, price: 40 }])
  const lesson = { studentsIds: [anna], licenseId: B, lessonTypeId: normal }
  const lessons = { lessonsAmount: 2, lessonDuration: 45 }
  useOlderEventsStore().eventOpenAction({ ...slot, ...lesson, ...lessons, type: 'PRACTICE' })
  const { container } = await render(PracticeCalculations)
  // Two lessons at 40 cost 80, and a balance of 50 less 80 leaves -30. The two texts touch because
  // textContent puts nothing between elements.
  await expect.element(container).toHaveTextContent('Total price: 80.00 €Should remain: -30.00 €')
})
