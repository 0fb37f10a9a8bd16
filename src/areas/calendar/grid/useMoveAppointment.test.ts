/*
 * Checks that a dropped appointment moves at once, and what remains of the move when the service
 * refuses, gives no answer, or others change the same appointment meanwhile. `drop` plays one such
 * story: it takes hold of the appointment, lets others act, moves it, and returns how many
 * requests were sent. Each test starts with a single off-time at ten.
 */
import { createPinia } from 'pinia'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { createApp, effectScope } from 'vue'
import { AppointmentEntity } from '@/entities'
import { deleteAllEntities } from '@/entities/core'
import { ServiceError } from '@/services/answers'
import { AppointmentsApi } from '@/services/AppointmentsApi'
import { CalendarApi } from '@/services/CalendarApi'
import { useCalendarLoading } from '../useCalendarLoading'
import { useMoveAppointment } from './useMoveAppointment'

/**
 * The cast tells the compiler that all three exist, which it cannot see from a mapped array.
 */
const [eight, ten, noon] = ['08', '10', '12'].map((hour) => `2030-03-05 ${hour}:00:00`) as [
  string,
  string,
  string,
]
const offtime = (start: string, notes = '') => ({ id: 1, type: 'OFFTIME' as const, start, notes })
const row = () => AppointmentEntity.find(1)

beforeEach(() => {
  deleteAllEntities()
  // Installing Pinia on an app makes it the active one, so the stores work outside of components.
  // Each test gets fresh stores.
  createApp({}).use(createPinia())
  AppointmentEntity.insert(offtime(ten))
})

interface Story {
  held?: () => void
  saving?: () => void
  isRefused?: boolean
}

/** Drops what stood at ten, at noon; others do something while it is held, and while it is being saved. */
async function drop({ held = () => {}, saving = () => {}, isRefused = false }: Story, to = noon) {
  const { move, isMoving } = useMoveAppointment()
  const send = vi.spyOn(AppointmentsApi, 'drag_n_drop').mockImplementation(async () => {
    // Checked while the request is under way: the new start already stands and the appointment
    // counts as moving.
    expect([row()?.start, isMoving(1)]).toEqual([to, true])
    saving()
    if (isRefused) throw new ServiceError(422, { message: 'Belegt' })
    return Promise.resolve({ status: 200, headers: {}, data: { id: 1 } })
  })
  // Spying again on a method can give back the same spy, so earlier calls are cleared before
  // counting.
  send.mockClear()
  // Taken before `held` runs, so `move` receives the appointment as it was when picked up.
  const event = row()!
  held()
  await move(event, to)
  expect(isMoving(1)).toBe(false)
  return send.mock.calls.length
}

/**
 * The note marks the record as the one of the others, so tests can tell that their change
 * survived.
 */
const change = (start: string) => () => void AppointmentEntity.insert(offtime(start, 'new'))
const remove = () => AppointmentEntity.delete(1)

// A refusal goes back to what others stored last, not to where the drag began: held at ten, moved
// by others to eight, refused at noon, it ends at eight.
test.each<[string, Story, string | undefined]>([
  ['is moved', {}, noon],
  ['is refused', { isRefused: true }, ten],
  ['others moved while it was held, and is refused', { held: change(eight), isRefused: true }, eight],
  ['others move while it is being saved, and is refused', { saving: change(eight), isRefused: true }, eight],
  ['others change in another way while it is being saved', { saving: change(ten) }, noon],
  ['others delete while it is being saved, and is refused', { saving: remove, isRefused: true }, undefined],
])('an appointment that %s', async (_, story, expected) => {
  // The order within the array matters: the drop is awaited before the start is read.
  expect([await drop(story), row()?.start]).toEqual([1, expected])
  // Where others deleted the appointment there is no note left to look at.
  if (story.held || (story.saving && expected)) expect(row()?.notes).toBe('new')
})

// The first reading fills the calendar with ten, the second tells noon. The row can only end at
// noon if the missing answer leads to reading again.
test('an appointment that was moved without an answer stands where it is stored', async () => {
  const read = vi.spyOn(CalendarApi, 'load')
  read.mockResolvedValueOnce({ status: 200, headers: {}, data: [offtime(ten)] })
  read.mockResolvedValueOnce({ status: 200, headers: {}, data: [offtime(noon)] })
  // The loading needs a scope to live in, which is stopped when the test is over.
  const calendarPage = effectScope()
  onTestFinished(() => calendarPage.stop())
  await calendarPage.run(useCalendarLoading)!.loadShown()

  vi.spyOn(AppointmentsApi, 'drag_n_drop').mockResolvedValue(false)
  await useMoveAppointment().move(row()!, noon)
  await vi.waitFor(() => expect(row()?.start).toBe(noon))
})

test('what others deleted while it was held is not sent', async () => {
  expect([await drop({ held: remove }), row()]).toEqual([0, null])
})

const sunday = '2030-03-10 12:00:00'

// An appointment with a student stays at ten and nothing is sent; a special one without students
// may move, as may an off-time.
test.each([
  [{ type: 'PRACTICE' as const, studentsIds: [5] }, false],
  [{ type: 'SPECIAL' as const, studentsIds: [5] }, false],
  [{ type: 'SPECIAL' as const }, true],
  [{ type: 'OFFTIME' as const }, true],
])('to a Sunday %j can move: %j', async (fields, isMoved) => {
  AppointmentEntity.insert({ ...offtime(ten), ...fields })
  expect([await drop({}, sunday), row()?.start]).toEqual(isMoved ? [1, sunday] : [0, ten])
})
