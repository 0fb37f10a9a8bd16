import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { LegacyEvent, StudentEntity } from '@/entities'
import { deleteAllEntities } from '@/entities/core'
import { EventsApi } from '@/services/EventsApi'
import { useEventWrites, type EventWrites } from './useEventWrites'
import { useOlderEventsStore } from './useOlderEventsStore'

const request = { studentId: 21, licenseId: 1 }
const wish = { licenseId: 1, lessonTypeId: 11, meetingPlace: 'Am Hafen' }
const answer = (data: unknown) => ({ data, status: 200, headers: {} }) as never

beforeEach(() => {
  setActivePinia(createPinia())
  deleteAllEntities()
  vi.restoreAllMocks()
  StudentEntity.create([{ id: 21, joker: true }])
  LegacyEvent.create([
    { id: 9, eventType: 'PRACTICE', start: '2030-12-10 10:00:00', duration: 90, studentsIds: [21] },
  ])
  const store = useOlderEventsStore()
  store.eventOpenAction(LegacyEvent.find(9)!)
  Object.assign(store.newEventModel, { ...wish, requests: [request], subscriber: request })
})

const body = expect.objectContaining({ ...wish, start: '2030-12-10 10:00:00', duration: 90 }) as unknown
type Case = [write: keyof EventWrites, asks: keyof typeof EventsApi, sent: unknown[], closes: boolean]

it.each<Case>([
  ['save', 'update', [9, body], true],
  ['delete', 'delete', [9], true],
  ['declinePractice', 'declinePractice', [9], true],
  ['confirmPractice', 'confirmPractice', [9, body], true],
  ['confirmPlaceholder', 'placeholderConfirm', [9, expect.objectContaining({ studentId: 21 })], true],
  ['declinePlaceholder', 'placeholderDecline', [9], false],
  ['declineSimulator', 'simulatorDecline', [9], false],
  ['setMissed', 'setMissedStatus', [9], false],
  ['refund', 'refundMissedEvent', [9, { withJoker: true }], false],
  ['requestPlaceholder', 'placeholderRequest', [9, wish], true],
  ['withdrawRequest', 'placeholderDecline', [9], true],
  ['attendTheory', 'theoryRequest', [9], true],
  ['abandonTheory', 'declineTheoryStudent', [9], true],
  ['bookSimulator', 'simulatorSubscribe', [9, { licenseId: 1 }], true],
  ['cancelSimulator', 'simulatorDecline', [9], true],
])('%s: without an answer all stays; then it is done', async (write, asks, sent, closes) => {
  const store = useOlderEventsStore()
  const [row] = LegacyEvent.all()
  vi.spyOn(EventsApi, 'update').mockResolvedValue(answer({ ...row }))
  const ask = vi.spyOn(EventsApi, asks).mockResolvedValueOnce(false)
  const run = () => useEventWrites()[write](true)

  expect(await run()).toBe(false)
  expect(LegacyEvent.all()).toEqual([row])
  expect(store.createEventModal).toBe(true)

  ask.mockResolvedValueOnce(answer({ eventText: 'Neu' }))
  expect(await run()).not.toBe(false)
  expect(ask).toHaveBeenLastCalledWith(...sent)
  expect(store.createEventModal).toBe(!closes)
})

it('a refund with the joker takes the joker', async () => {
  vi.spyOn(EventsApi, 'refundMissedEvent').mockResolvedValue(answer(null))
  await useEventWrites().refund(true)
  expect(LegacyEvent.find(9)?.status).toBe('MISSED_REFUNDED')
  expect(StudentEntity.find(21)?.joker).toBe(false)
})

it('what is saved is copied, in the place of what the copies overlap', async () => {
  LegacyEvent.insert({ id: 12 })
  useOlderEventsStore().newEventModel.copyForNrOfWeeks = 3
  vi.spyOn(EventsApi, 'update').mockResolvedValue(answer({ id: 9 }))
  const copy = vi.spyOn(EventsApi, 'copy')
  copy.mockResolvedValue(answer({ items: [{ id: 10 }, { id: 11 }], overlapIds: [12] }))
  await useEventWrites().save()
  await vi.waitFor(() => expect(LegacyEvent.all().map(({ id }) => id)).toEqual([9, 10, 11]))
  expect(copy).toHaveBeenCalledExactlyOnceWith(9, {
    copyForNrOfWeeks: 3,
    exceptedDays: [],
  })
})
