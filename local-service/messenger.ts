/*
 * Runs the conversations between students, teachers and the school: listing rooms, reading,
 * searching for people and writing. Rooms belong to a school and begin with sample talks. Who
 * takes part is worked out by `usersOf`, and `readerOf` decides through whose eyes a request
 * looks, which lets a parent read the child's rooms. Unseen messages are counted twice, in the
 * room for each user and in total on the account; `deliver` raises both and `read` lowers both.
 * `tell` passes news on after the stored state has changed.
 */
import { randomUUID } from 'node:crypto'
import type { MessageRecord, RoomRecord } from '../src/services/MessengerApi'
import { find, forbid, list, notFound, only, page, records, type Answers, type Request } from './answers'
import { accountsOf, type Account } from './people'
import type { School } from './school'
import { broadcast } from './websocket'

interface Room {
  id: string
  /** Set for a conversation with the school: then all of its administrators take part. */
  schoolId: number | null
  /** User ids, without administrators. */
  people: number[]
  createdAt: string
  /** Oldest first. */
  messages: Required<MessageRecord>[]
  /** How many messages each user has not seen. */
  unseen: Map<number, number>
}

/** Small talk, so that there is something to read. */
const talks = [
  ['Wann kann ich die Unterlagen abgeben?', 'Jeden Tag bis 18 Uhr im Büro.'],
  ['Ist der Theoriekurs am Montag?', 'Ja, um 18:30 Uhr. Bitte den Ausweis mitbringen.', 'Danke!'],
  ['Die Fahrstunde morgen passt mir leider nicht.'],
]

const minutes = (count: number) => new Date(Date.now() - count * 60_000).toISOString()

/** In a large school everybody has written to it. */
function seenRooms({ size, record, students, administrators }: School): Room[] {
  // In other schools every fourth student from the eighth on has written, so the first ones start
  // without an old conversation.
  const writers = size === 'large' ? students : students.filter(({ id }) => id > 4 && id % 4 === 0)
  return writers.map(({ userId }, index) => {
    const id = randomUUID()
    // Each room begins 95 minutes before the previous one, and its messages follow seven minutes
    // apart. The third room began 60 + 190 = 250 minutes ago and got its answer 243 minutes ago.
    const began = 60 + index * 95
    const talk = talks[index % talks.length]!
    const messages = talk.map((message, turn) => ({
      id: randomUUID(),
      roomId: id,
      userId: turn % 2 ? administrators[index % administrators.length]!.userId : userId,
      message,
      state: 'seen',
      createdAt: minutes(began - turn * 7),
    }))
    const createdAt = minutes(began)
    return { id, schoolId: record.id, people: [userId], createdAt, messages, unseen: new Map() }
  })
}

const rooms = records((school) => [...seenRooms(school), ...newRooms(school)])

/**
 * Administrators are looked up at each call rather than stored in the room, so a change among them
 * applies to old conversations too.
 */
const usersOf = (school: School, { schoolId, people }: Room) =>
  schoolId === null ? people : [...people, ...school.administrators.map(({ userId }) => userId)]

/** Whose conversations are shown: a parent reads those of the child. */
const readerOf = ({ school, user, studentId }: Request): Account =>
  (user.type === 'elter' && school.students.find(({ id }) => id === studentId)) || user

const participant = ({ userId, avatar, firstName, lastName, type }: Account) => ({
  userId,
  avatar,
  firstName,
  lastName,
  type,
})

/** The room as one of its people sees it. */
function seenBy(school: School, room: Room, reader: Account): RoomRecord {
  // Towards the school there is no single partner, so everybody but an administrator gets null. An
  // administrator sees the person who wrote.
  const isWithSchool = room.schoolId !== null && reader.type !== 'school-administrator'
  const other = isWithSchool ? undefined : room.people.find((id) => id !== reader.userId)
  const partner = accountsOf(school).find(({ userId }) => userId === other)
  const lastMessage = room.messages.at(-1) ?? null
  return {
    id: room.id,
    schoolId: room.schoolId,
    participantsIds: usersOf(school, room),
    conversationPartner: partner ? participant(partner) : null,
    unSeenMessagesCount: room.unseen.get(reader.userId) ?? 0,
    lastMessageId: lastMessage?.id ?? null,
    lastMessage,
    createdAt: room.createdAt,
  }
}

/**
 * An empty room counts from its creation, so that it still finds a place in the list.
 */
const newest = ({ messages, createdAt }: Room) => Date.parse(messages.at(-1)?.createdAt ?? createdAt)

function roomsOf(request: Request) {
  const { userId } = readerOf(request)
  // `filter` makes a new array, so sorting doesn't disturb the stored order.
  return rooms(request.school)
    .filter((room) => usersOf(request.school, room).includes(userId))
    .sort((one, other) => newest(other) - newest(one))
}

function roomOf(request: Request): Room {
  const room = find(rooms(request.school), request.params.id)
  // An outsider gets the same answer as for a room that doesn't exist.
  return usersOf(request.school, room).includes(readerOf(request).userId) ? room : notFound()
}

/** Tells all others in the room, and the user's other devices. */
function tell(request: Request, room: Room, event: string, data: (account: Account) => object) {
  const users = new Set(usersOf(request.school, room))
  // The data is made for each account separately, because partner and unseen count depend on who
  // looks.
  for (const account of accountsOf(request.school))
    if (users.has(account.userId)) broadcast(request, `user.${account.userId}`, event, data(account))
}

function read(room: Room, reader: Account) {
  // The room's count must be taken off the total before it is deleted. With 5 unseen in all and 2
  // in this room, 3 remain.
  reader.unSeenMessagesCount = Math.max(0, reader.unSeenMessagesCount - (room.unseen.get(reader.userId) ?? 0))
  room.unseen.delete(reader.userId)
  for (const message of room.messages) if (message.userId !== reader.userId) message.state = 'seen'
}

const reading: Answers = {
  'GET /messenger/rooms': (request) => {
    const { school, query } = request
    const reader = readerOf(request)
    const mine = roomsOf(request)
    const show = (room: Room) => seenBy(school, room, reader)
    if (!query.pagination) {
      // Without pagination this finds particular rooms: those with all the people asked for, or
      // the conversations with the school if nobody is named.
      const wanted = list(Number)(query.participantsIds)
      const isWanted = (room: Room) =>
        wanted.length ? wanted.every((id) => room.people.includes(id)) : room.schoolId !== null
      return mine.filter(isWanted).map(show)
    }
    // Rooms store bare user ids, so the type of each person has to be looked up for the filter.
    const types = new Map(accountsOf(school).map(({ userId, type }) => [userId, type]))
    const found = mine.filter(
      (room) =>
        (!query.unseenMessages || room.unseen.get(reader.userId)) &&
        (!query.userType || room.people.some((id) => types.get(id) === query.userType)),
    )
    return page(found, query, show)
  },
  'GET /messenger/rooms/:id': (request) => seenBy(request.school, roomOf(request), readerOf(request)),
  'GET /messenger/rooms/:id/messages': (request) => {
    const room = roomOf(request)
    const { user, query } = request
    // Reversed so that page one holds the newest messages. The copy must be made before `read`
    // marks them as seen; otherwise the answer would already show new messages as seen.
    const answer = structuredClone(page(room.messages.toReversed(), { perPage: 30, ...query }))
    // A parent reads along without leaving a trace, and older pages say nothing of what is new.
    if (user.type !== 'elter' && answer.pagination.currentPage === 1) read(room, user)
    return answer
  },
  'GET /messenger/participant/:userId': ({ school, params }) => {
    const account = accountsOf(school).find((one) => one.userId === Number(params.userId))
    return account ? participant(account) : notFound()
  },
}

const searching = only(['school-administrator', 'teacher'], {
  'GET /messenger/participants': ({ school, user, query }) => {
    const sought = String(query.searchText ?? '').toLowerCase()
    // Teachers find students only, while administrators find teachers as well.
    const people = user.type === 'teacher' ? school.students : [...school.teachers, ...school.students]
    return page(
      people
        .filter(({ deletedAt, fullName }) => !deletedAt && fullName.toLowerCase().includes(sought))
        .sort((one, other) => one.userId - other.userId)
        .map(participant),
      query,
    )
  },
})

/** Parents only read. */
function writerOf({ user }: Request): Account {
  if (user.type === 'elter') forbid()
  return user
}

/** Keeps a message, which the others in the room have not seen yet. */
function deliver(
  school: School,
  room: Room,
  { userId }: Account,
  sent: Pick<MessageRecord, 'id' | 'message' | 'createdAt'>,
) {
  const message = { ...sent, roomId: room.id, userId, state: 'arrived' }
  room.messages.push(message)
  const users = new Set(usersOf(school, room))
  for (const account of accountsOf(school)) {
    // The writer has seen the message already and gets no count. For the others, room and account
    // rise together, as `read` later subtracts one from the other.
    if (!users.has(account.userId) || account.userId === userId) continue
    room.unseen.set(account.userId, (room.unseen.get(account.userId) ?? 0) + 1)
    account.unSeenMessagesCount++
  }
  return message
}

/** From whom, to whom (or to the school), and what. */
const news = [
  ['student6', '', 'Kann ich die Theorieprüfung schon anmelden?'],
  ['student5', 'teacher', 'Können wir beim nächsten Mal am Bahnhof beginnen?'],
  ['teacher', 'student', 'Nächste Woche vertrete ich Frau Schulz.'],
  ['teacher3', 'student2', 'Bitte an die Brille denken!'],
] as const

/** Everybody who signs in to a new school finds a message. */
function newRooms(school: School): Room[] {
  // News names people by username. A recipient without an account makes it a conversation with the
  // school, and a missing writer drops the entry.
  const accounts = new Map(accountsOf(school).map((account) => [account.username, account]))
  return news.flatMap(([from, to, message], index) => {
    const [writer, reader] = [accounts.get(from), accounts.get(to)]
    if (!writer) return []
    const createdAt = minutes(10 + 25 * index)
    const room: Room = {
      id: randomUUID(),
      createdAt,
      messages: [],
      unseen: new Map(),
      schoolId: reader ? null : school.record.id,
      people: [writer, reader].flatMap((one) => one?.userId ?? []),
    }
    // Goes through `deliver` so that the counts are right from the start. This runs while `rooms`
    // is still being filled, so nothing here may call `rooms`.
    deliver(school, room, writer, { id: randomUUID(), message, createdAt })
    return room
  })
}

const writing: Answers = {
  'POST /messenger/rooms/dialog': (request) => {
    const { school, body } = request
    const user = writerOf(request)
    const other = accountsOf(school).find(({ userId }) => userId === Number(body.participantId))
    // An unknown participant is an error, but a missing one means the school.
    if (body.participantId && !other) notFound()
    // An administrator on either side makes it the school's conversation. Administrators are then
    // left out of `people`, so a teacher writing to one gets a room with just the teacher in it.
    const isWithSchool = !other || [user, other].some(({ type }) => type === 'school-administrator')
    const people = [user, other].flatMap((one) =>
      one && one.type !== 'school-administrator' ? one.userId : [],
    )
    // Both may begin at the same time.
    const known = roomsOf(request).find(
      (room) =>
        (room.schoolId !== null) === isWithSchool &&
        room.people.length === people.length &&
        people.every((id) => room.people.includes(id)),
    )
    // Equal length and every id found mean the same people, so a second request opens the existing
    // room and announces nothing.
    if (known) return seenBy(school, known, user)
    // The id comes from the request, so the sender knows the room before the answer arrives.
    const room: Room = {
      id: String(body.id),
      schoolId: isWithSchool ? school.record.id : null,
      people,
      createdAt: new Date().toISOString(),
      messages: [],
      unseen: new Map(),
    }
    rooms(school).push(room)
    tell(request, room, 'ChatRoomCreated', (account) => ({ room: seenBy(school, room, account) }))
    return seenBy(school, room, user)
  },
  'POST /messenger/rooms/:id/messages/store': (request) => {
    const { school, body } = request
    const user = writerOf(request)
    const room = roomOf(request)
    const sent = room.messages.find(({ id }) => id === body.id)
    // The sender also chooses the message id. Sending it again returns the stored message, without
    // a second copy or another unseen count.
    if (sent) return sent
    const [id, text, createdAt] = [body.id, body.message, body.createdAt].map(String) as [
      string,
      string,
      string,
    ]
    // Stored and counted before it is announced, so whoever fetches the room on hearing of it
    // finds the message there.
    const message = deliver(school, room, user, { id, message: text, createdAt })
    tell(request, room, 'ChatMessageCreated', () => ({ message }))
    return message
  },
}

export const messenger: Answers = { ...reading, ...searching, ...writing }
