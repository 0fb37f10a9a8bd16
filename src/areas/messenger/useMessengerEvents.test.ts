import { createPinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { createApp, effectScope } from 'vue'
import { ChatRoom, Snackbar, TeacherEntity } from '@/entities'
import { deleteAllEntities } from '@/entities/core'
import type { UserType } from '@/entities/viewer'
import { EventBus } from '@/helpers/EventBus'
import type { RealtimeEvents } from '@/realtime/events'
import { MessengerApi, type MessageRecord, type RoomRecord } from '@/services/MessengerApi'
import type { UserRecord } from '@/services/UserApi'
import { useAuthStore } from '@/stores/auth'
import { useSchoolStore } from '@/stores/school'
import { createNewRoom, initRoomsForStudentsTeachers, initSchoolRoom, partyOf, storeRooms } from './rooms'
import { useMessengerEvents } from './useMessengerEvents'

const handlers = vi.hoisted(() => new Map<string, (payload: never) => void>())
vi.stubGlobal('document', { hidden: false })
vi.mock('vue-router', () => ({ useRoute: () => ({ name: 'dashboard', query: {} }), useRouter: vi.fn() }))
vi.mock('@/composables/useChannel', () => {
  const channel = {
    listen(name: string, handler: (payload: never) => void) {
      handlers.set(name, handler)
      return channel
    },
  }
  return { useChannel: () => channel, usePresence: vi.fn() }
})
const hear = <Name extends keyof RealtimeEvents>(name: Name, payload: RealtimeEvents[Name]) =>
  handlers.get(name)!(payload as never)

const [office, teacher, student, other] = [1, 2, 3, 4]
const person = (userId: number, type: UserType) => ({
  userId,
  type,
  firstName: 'Ada',
  lastName: `${userId}`,
  avatar: null,
})
const createdAt = '2026-03-02T10:00:00.000Z'
const room = (id: string, participantsIds: number[], schoolId: number | null = null): RoomRecord => ({
  id,
  participantsIds,
  schoolId,
  createdAt,
})
const message = (id: string, roomId: string, userId: number): MessageRecord => ({
  id,
  roomId,
  userId,
  message: 'Hallo',
  state: 'arrived',
  createdAt,
})

function begin(userId: number, type: UserType) {
  useAuthStore().authUser = { ...person(userId, type), id: 9, teachersIds: [7] } as unknown as UserRecord
  useSchoolStore().set({ id: 5, administratorsUsersIds: [office] })
  TeacherEntity.create({ id: 7, userId: teacher, firstName: 'Ada' })
  effectScope().run(useMessengerEvents)
}

beforeEach(() => {
  deleteAllEntities()
  createApp({}).use(createPinia())
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(MessengerApi, 'loadParticipant').mockResolvedValue(false)
  vi.spyOn(MessengerApi, 'loadRoom').mockResolvedValue(false)
})

const orders = [
  ['answer', 'event', 'page'],
  ['answer', 'page', 'event'],
  ['event', 'answer', 'page'],
  ['event', 'page', 'answer'],
  ['page', 'answer', 'event'],
  ['page', 'event', 'answer'],
] as const

describe.each(['its own id', 'the id that the other side has given it'])('a new room with %s', (whose) => {
  it.each(orders)('stands there once after %s, %s and %s', (...order) => {
    begin(student, 'student')
    initSchoolRoom()
    initRoomsForStudentsTeachers()
    const made = ChatRoom.all().map(({ id, schoolId }) => {
      const people = schoolId === null ? [student, teacher] : [student, office]
      return room(whose === 'its own id' ? id : `their-${people[1]}`, people, schoolId)
    })
    const ways = {
      answer: () => made.forEach((one) => storeRooms([one])),
      event: () => made.forEach((one) => hear('ChatRoomCreated', { room: one })),
      page() {
        storeRooms(made)
        initSchoolRoom()
        initRoomsForStudentsTeachers()
      },
    }
    for (const way of order) ways[way]()
    expect(ChatRoom.all().map(partyOf).sort()).toEqual([teacher, 'school'])
    expect(ChatRoom.query().where('createdAt', null).exists()).toBe(false)
  })
})

it('a room with somebody else leaves the conversations of an administrator alone', () => {
  begin(office, 'school-administrator')
  storeRooms([room('a', [student, office], 5)])
  createNewRoom(person(other, 'student'))
  hear('ChatRoomCreated', { room: room('b', [teacher, office], 5) })
  expect(ChatRoom.all().map(partyOf)).toEqual([student, other, teacher])
  hear('ChatRoomCreated', { room: room('c', [other, office], 5) })
  expect(ChatRoom.all().map(({ id }) => id)).toEqual(['a', 'b', 'c'])
})

const first = message('m', 'r', student)
const itsRoom = { ...room('r', [student, teacher]), unSeenMessagesCount: 1, lastMessage: first }
it.each<[string, (() => void)[]]>([
  ['with its room', [() => hear('ChatRoomCreated', { room: itsRoom })]],
  [
    'after its room',
    [
      () => hear('ChatRoomCreated', { room: room('r', [student, teacher]) }),
      () => hear('ChatMessageCreated', { message: first }),
    ],
  ],
  [
    'twice',
    [
      () => hear('ChatMessageCreated', { message: first }),
      () => hear('ChatRoomCreated', { room: itsRoom }),
      () => hear('ChatMessageCreated', { message: first }),
    ],
  ],
])('a first message that comes %s counts once, also when nobody knows its sender', async (_, events) => {
  begin(teacher, 'teacher')
  for (const event of events) event()
  await vi.waitFor(() => expect(ChatRoom.find('r')?.unSeenMessagesCount).toBe(1))
  expect(ChatRoom.find('r')?.lastMessage?.message).toBe('Hallo')
  expect(useAuthStore().authUser?.unSeenMessagesCount).toBe(1)
  expect(Snackbar.all()).toEqual([])
})

it('what the user writes on another device is no news', () => {
  begin(teacher, 'teacher')
  storeRooms([room('r', [student, teacher])])
  hear('ChatMessageCreated', { message: message('m', 'r', teacher) })
  expect(ChatRoom.find('r')).toMatchObject({ unSeenMessagesCount: 0, lastMessageId: 'm' })
  expect(useAuthStore().authUser?.unSeenMessagesCount ?? 0).toBe(0)
})

it('a message that was listed ahead of its news may be counted already: the user is read again', () => {
  begin(teacher, 'teacher')
  storeRooms([itsRoom])
  const auth = useAuthStore()
  auth.userUpdate({ unSeenMessagesCount: 1 })
  const reread = vi.fn()
  EventBus.on('reload-user', reread)
  hear('ChatMessageCreated', { message: first })
  expect(reread).toHaveBeenCalledOnce()
  expect(auth.authUser?.unSeenMessagesCount).toBe(1)
})
