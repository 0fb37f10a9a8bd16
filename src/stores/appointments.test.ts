/*
 * Runs the appointments store against spied API modules to hold what it does with answers that
 * come late, refuse, or never arrive. Results are read from the entities, from the dialog that the
 * store opens and closes, and from the calendar store. The tests count on the lessons 1 and 2,
 * which are stored anew before each of them.
 */
import { createPinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { AppointmentEntity } from '@/entities'
import { deleteAllEntities } from '@/entities/core'
import { ServiceError } from '@/services/answers'
import { AppointmentsApi, type AppointmentRecord } from '@/services/AppointmentsApi'
import { CalendarApi } from '@/services/CalendarApi'
import { InsightsApi } from '@/services/InsightsApi'
import { useAppointmentsStore } from './appointments'
import { useCalendarStore } from './calendar'
import { resettable } from './reset'

beforeEach(() => {
  // Spies outlive a test unless they are restored, and their answers would reach the next one.
  vi.restoreAllMocks()
  deleteAllEntities()
  // Pinia holds its plugins back until it is installed in an app, hence one that is never mounted.
  // Installing also makes it the active pinia, which the stores find outside of components.
  createApp({}).use(createPinia().use(resettable))
  AppointmentEntity.create([lesson(1), lesson(2)])
})

const lesson = (id: number) => ({
  id,
  type: 'PRACTICE' as const,
  start: '2026-05-04 10:00:00',
  notes: `${id}`,
})
const answer = <T>(data: T) => ({ status: 200, headers: {}, data })
const open = (id: number) => useAppointmentsStore().showAppointmentModal(AppointmentEntity.find(id)!)

test('an answer that comes late belongs to its own appointment, not to the one that is open by then', async () => {
  const store = useAppointmentsStore()
  // Taken out of the promise so that the test decides when the answer arrives: after lesson 2 has
  // been opened.
  let resolve!: (answer: { status: number; headers: object; data: AppointmentRecord }) => void
  vi.spyOn(AppointmentsApi, 'set_missed_status').mockReturnValue(
    new Promise((done) => (resolve = done as never)),
  )
  open(1)
  const action = store.setMissedStatus()
  open(2)
  resolve(answer({ id: 1, status: 'MISSED' }))
  await action
  expect(store.currentAppointment).toMatchObject({ id: 2, notes: '2', status: null })
  expect([1, 2].map((id) => AppointmentEntity.find(id)?.status)).toEqual(['MISSED', null])

  vi.spyOn(AppointmentsApi, 'delete').mockResolvedValue(answer({}))
  const deletion = store.deleteAppointment()
  open(1)
  await deletion
  // Lesson 2 was open when the deletion began, so it is the one that goes. The dialog shows lesson
  // 1 by then and must not close.
  expect([store.showModal, AppointmentEntity.all().map(({ id }) => id)]).toEqual([true, [1]])
})

test('a refused or unanswered action changes nothing and leaves the dialog open', async () => {
  const store = useAppointmentsStore()
  const deleted = vi.spyOn(InsightsApi, 'deleteAppointmentEvaluation')
  const refusal = new ServiceError(422, { message: 'Nein' })
  open(1)
  // The first call is refused and the second finds no answer; both have to leave the same state
  // behind.
  vi.spyOn(AppointmentsApi, 'delete').mockRejectedValueOnce(refusal).mockResolvedValueOnce(false)
  await expect(store.deleteAppointment(true)).rejects.toBe(refusal)
  expect(await store.deleteAppointment(true)).toBe(false)
  expect([store.showModal, AppointmentEntity.all().length]).toEqual([true, 2])
  expect(deleted).not.toHaveBeenCalled()
})

test('what was created takes the place of what it overlaps, and of the slot that it was made from unless that is kept', async () => {
  const store = useAppointmentsStore()
  // Lesson 3 plays the slot, and 4 is a bystander that has to stay.
  AppointmentEntity.insert([lesson(3), lesson(4)])
  const send = vi
    .spyOn(AppointmentsApi, 'store')
    .mockResolvedValue(answer({ items: [lesson(5)], overlapIds: [1], teacherId: 5 }))
  vi.spyOn(CalendarApi, 'get').mockResolvedValue(answer(lesson(3)))
  const calendar = useCalendarStore()
  calendar.hiddenEvents = ['OFFTIME', 'PLACEHOLDER']
  store.showAppointmentModal({ type: 'PLACEHOLDER', start: '2026-04-29 10:00:00', copyForNrOfWeeks: 1 })
  await store.createAppointment({ oldPlaceholderId: 3, skipEmptyPlaceholders: true })
  // The store adds the excepted days itself. From Wednesday, 29 April 2026, with one week of
  // copies, they are Friday, 1 May, and the Sundays 3 and 10 May.
  expect(send.mock.calls[0]).toEqual([
    expect.objectContaining({
      exceptedDays: ['2026-05-01', '2026-05-03', '2026-05-10'],
      skipEmptyPlaceholders: true,
    }),
    'PLACEHOLDER',
  ])
  // Lesson 1 was named as overlapped and is gone, 5 is new, and 3 stays because the service still
  // returns it.
  const ids = AppointmentEntity.all().map(({ id }) => id)
  expect(ids, 'the service has kept the slot').toEqual([2, 3, 4, 5])
  expect(store.showModal).toBe(false)
  expect(calendar.hiddenEvents, 'it can be seen').toEqual(['OFFTIME'])
})

test('what was created without an answer is found, and not created again', async () => {
  const store = useAppointmentsStore()
  const slot = { type: 'OFFTIME' as const, start: '2026-05-04 08:00:00', teacherId: 1 }
  const load = vi.spyOn(CalendarApi, 'load').mockResolvedValue(answer([{ ...lesson(1), ...slot }]))
  store.showAppointmentModal(slot)
  // Lesson 1 now looks just like the wanted slot, and the calendar returns it too. A match that
  // was there already must not pass for the new one.
  AppointmentEntity.update(1, slot)
  expect(await store.findCreated(), 'it was there before').toBeNull()
  expect(store.showModal).toBe(true)

  // The store does not know id 3, so this match counts as created: it is stored and the dialog
  // closes.
  load.mockResolvedValue(answer([{ ...lesson(3), ...slot }]))
  expect(await store.findCreated()).toMatchObject({ data: [{ id: 3 }] })
  expect([store.showModal, AppointmentEntity.find(3)?.start]).toEqual([false, slot.start])
})

test('a change whose answer was lost may have made or displaced placeholders: the calendar reads them', async () => {
  const calendar = useCalendarStore()
  const day = { from: '2026-05-04', to: '2026-05-04' }
  const gone = new ServiceError(404, {})
  const get = vi.spyOn(CalendarApi, 'get')
  // An unchanged lesson means that the change was not carried out, and the day stays known. A new
  // start or a 404 means that something has happened, so the day has to be read again.
  for (const [given, standing, isKnown] of [
    [async () => answer(lesson(1)), 'unsent', true],
    [async () => answer({ ...lesson(1), start: '2026-05-04 12:00:00' }), true, false],
    [() => Promise.reject(gone), true, false],
  ] as const) {
    // Set in each round, as the one before may have made the day unknown.
    calendar.known = [day]
    get.mockImplementation(given)
    expect([await useAppointmentsStore().reread(1), calendar.isKnown(day.from)]).toEqual([standing, isKnown])
  }
  // The last round answered 404, which takes the lesson out of the store.
  expect(AppointmentEntity.find(1)).toBeNull()
})
