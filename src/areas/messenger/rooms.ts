import { ChatMessage, ChatParticipant, ChatRoom, TeacherEntity } from '@/entities'
import type { Partner } from '@/entities/ChatRoom'
import type { Paged } from '@/helpers/PaginationState'
import { MessengerApi, type RoomRecord } from '@/services/MessengerApi'
import { useAuthStore } from '@/stores/auth'
import { useMessengerStore } from '@/stores/messenger'
import { useSchoolStore } from '@/stores/school'

/** Whom a conversation is with: a person, by the user id, or the school. */
type Party = number | 'school' | undefined

/** Whose conversations are shown: the user's own, or those of the child that a parent acts for. */
export function viewerId() {
  const { authUser, parentSelectedStudent } = useAuthStore()
  return (parentSelectedStudent ?? authUser)?.userId
}

const isAdministrator = () => useAuthStore().authUser?.type === 'school-administrator'

/** A room may get another id; its party stays. */
export function partyOf({
  schoolId,
  conversationPartner,
  participantsIds,
}: Pick<RoomRecord, 'schoolId' | 'conversationPartner' | 'participantsIds'>): Party {
  if (schoolId !== null && !isAdministrator()) return 'school'
  const self = viewerId()
  if (conversationPartner && conversationPartner.userId !== self) return conversationPartner.userId
  const colleagues = isAdministrator() ? useSchoolStore().administratorsUsersIds : []
  return participantsIds.find((id) => id !== self && !colleagues.includes(id))
}

/** The user ids by which the service finds the rooms with the same party; none for the school. */
export function peopleOf(room: ChatRoom) {
  const party = partyOf(room)
  return typeof party === 'number' ? [party] : []
}

export const isReplaced = ({ id }: ChatRoom) => useMessengerStore().currentId(id) !== id

export const findRoom = (party: Party) =>
  ChatRoom.all().find((room) => partyOf(room) === party && !isReplaced(room))

/** What is broadcast may name no partner, or the reader as the partner of whoever has caused it. */
function withPartner(room: RoomRecord): RoomRecord {
  const party = partyOf(room)
  if (typeof party !== 'number' || room.conversationPartner?.userId === party) return room
  const known = ChatParticipant.find(party)
  if (!known) return room
  const { type, firstName, lastName, avatar } = known
  return { ...room, conversationPartner: { userId: party, type, firstName, lastName, avatar } }
}

/** Takes in rooms of the service. A conversation that began on this device goes on in the room that the service has for it. */
export function storeRooms(records: readonly RoomRecord[]) {
  ChatMessage.merge(records.flatMap(({ lastMessage }) => lastMessage ?? []))
  ChatParticipant.merge(records.flatMap(({ conversationPartner }) => conversationPartner ?? []))
  ChatRoom.merge(records.map(withPartner))
  const rooms = new Map(records.map((room) => [partyOf(room), room.id]))
  for (const local of ChatRoom.query().where('createdAt', null).get()) {
    const id = rooms.get(partyOf(local))
    if (!id) continue
    ChatMessage.update(({ roomId }) => roomId === local.id, { roomId: id })
    useMessengerStore().replaceRoom(local.id, id)
    ChatRoom.delete(local.id)
  }
}

/** The service gives what it finds as a plain or as a paged list. */
export const storeFound = (answer: RoomRecord[] | Paged<RoomRecord>) =>
  storeRooms(Array.isArray(answer) ? answer : answer.data)

/** A room that exists on this device only, until something is said in it. */
export function createNewRoom(target: Partner | 'school') {
  if (target === 'school') return ChatRoom.insert({ schoolId: useSchoolStore().id })[0]!
  ChatParticipant.insert(target)
  return ChatRoom.insert({ conversationPartner: target, participantsIds: [target.userId] })[0]!
}

/** Everybody but its administrators can write to the school. */
export function initSchoolRoom() {
  if (!isAdministrator() && !findRoom('school')) createNewRoom('school')
}

export function initRoomsForStudentsTeachers() {
  const { currentUser, actsAsStudent } = useAuthStore()
  if (!actsAsStudent) return
  const known = new Set(ChatRoom.all().map(partyOf))
  for (const { userId, firstName, lastName, avatar } of TeacherEntity.findIn(currentUser?.teachersIds ?? []))
    if (userId && !known.has(userId)) createNewRoom({ userId, type: 'teacher', firstName, lastName, avatar })
}

const asked = new Map<string | number, Promise<unknown>>()

/** Asks for one record once, however many messages need it at the same time. A failure is no answer. */
function once(id: string | number, ask: () => Promise<unknown>) {
  let answer = asked.get(id)
  if (!answer) {
    answer = ask()
      .catch(console.error)
      .finally(() => asked.delete(id))
    asked.set(id, answer)
  }
  return answer
}

/** Loads those people who are not known yet. */
export const loadParticipants = (ids: readonly number[]) =>
  Promise.all(
    ids
      .filter((id) => !ChatParticipant.find(id))
      .map((id) =>
        once(id, async () => {
          const answer = await MessengerApi.loadParticipant(id)
          if (answer) ChatParticipant.insert(answer.data)
        }),
      ),
  )

export const loadRoom = (id: string) =>
  once(id, async () => {
    const answer = await MessengerApi.loadRoom(id)
    if (answer) storeRooms([answer.data])
  })
