import { computed, onScopeDispose, ref, watch } from 'vue'
import { ChatMessage, ChatParticipant, ChatRoom } from '@/entities'
import { EventBus } from '@/helpers/EventBus'
import { firstPage, type Paged } from '@/helpers/PaginationState'
import { quietly } from '@/services/answers'
import { MessengerApi, type MessageRecord } from '@/services/MessengerApi'
import { useAuthStore } from '@/stores/auth'
import { useMessengerStore } from '@/stores/messenger'
import { useSchoolStore } from '@/stores/school'
import { useChannel } from '@/composables/useChannel'
import { useLoad } from '@/composables/useLoad'
import { useReturn } from '@/composables/useReturn'
import { appearance, daysOf, pageAfter } from './conversation'
import { loadParticipants, partyOf, peopleOf, storeFound, viewerId } from './rooms'

/** Milliseconds in which messages that arrive are marked as read together. */
const readingPause = 1000

/** The messages of a room. Loading their first page tells the service that they were read. */
export function useConversation(room: () => ChatRoom) {
  const auth = useAuthStore()
  const { listed } = useMessengerStore()
  const hasMore = ref(false)
  /** When the first message was written down to which none is missing. */
  let oldest = Infinity
  let perPage = 1

  // One's own name need not be asked for.
  const { firstName, lastName, avatar } = auth.parentSelectedStudent ?? auth.authUser!
  const type = auth.actsAsStudent ? 'student' : auth.authUser?.type
  ChatParticipant.insert({ userId: viewerId(), type, firstName, lastName, avatar })

  const messages = computed(() => ChatMessage.query().where('roomId', room().id).get())

  async function send(page: number) {
    const answer = await MessengerApi.loadMessages({ roomId: room().id, page })
    if (answer) perPage = Math.max(perPage, answer.data.data.length)
    return answer
  }
  /** The latest ones, down to what was listed before: more than a page may have been missed since. */
  async function sendNewest(page = 1): ReturnType<typeof send> {
    const answer = await send(page)
    if (!answer) return false
    const { data, pagination = firstPage } = answer.data
    const isRead = ({ id }: { id: string }) => listed.has(id)
    const isWhole = !messages.value.some(isRead) || data.slice(-1).some(isRead)
    if (isWhole || pagination.currentPage >= pagination.lastPage) return answer
    const earlier = await quietly(() => sendNewest(page + 1))
    if (earlier) earlier.data.data.unshift(...data)
    return earlier
  }
  function store({ data, pagination = firstPage }: Paged<MessageRecord>) {
    const here = new Set(messages.value.map(({ id }) => id))
    const rows = ChatMessage.merge(data).toSorted((one, other) => one.time - other.time)
    // News that reach back to what is here leave the older pages as they are.
    if (rows[0] && rows[0].time > oldest && here.has(rows[0].id)) return
    oldest = rows[0]?.time ?? Infinity
    hasMore.value = pagination.currentPage < pagination.lastPage
  }
  const older = useLoad(send, store, { again: false })
  const newest = useLoad(
    // Behind another window nobody reads: what arrives stays unread until the user is back.
    async () => (document.hidden ? { data: undefined } : sendNewest()),
    (answer) => {
      if (!answer) return
      store(answer)
      for (const { id } of answer.data) listed.add(id)
      setSeen()
    },
  )
  useReturn(newest.refresh)

  // The service may have a room that this device hasn't heard of.
  const search = useLoad(() => MessengerApi.loadRoomsWith(peopleOf(room())), storeFound)

  watch(
    () => (room().createdAt ? room().id : undefined),
    (id) => void (id ? newest : search).load(),
    { immediate: true },
  )
  watch(
    () => room().participantsIds,
    (ids) => void loadParticipants(ids),
    { immediate: true },
  )

  function setSeen() {
    // Parents read along; what they see stays news to the child.
    if (auth.authUser?.type === 'elter') return
    const { id, unSeenMessagesCount } = room()
    const all = auth.authUser?.unSeenMessagesCount ?? 0
    ChatRoom.update(id, { unSeenMessagesCount: 0 })
    auth.userUpdate({ unSeenMessagesCount: Math.max(0, all - unSeenMessagesCount) })
    // The list may have known of the reading before the user's figure did.
    if (all) EventBus.emit('reload-user')
  }

  let reading: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(reading))
  function readSoon(message: Pick<ChatMessage, 'roomId' | 'userId'> | null) {
    if (message?.roomId !== room().id || message.userId === auth.authUser?.userId) return
    reading ??= setTimeout(() => {
      reading = undefined
      newest.refresh()
    }, readingPause)
  }
  watch(
    () => room().lastMessageId,
    () => readSoon(room().lastMessage),
  )
  // One from a clock that is behind is never the last.
  useChannel(`user.${auth.authUser!.userId}`).listen('ChatMessageCreated', ({ message }) => readSoon(message))

  // What was sent without an answer may have arrived.
  watch(
    () => messages.value.filter(({ state }) => state === 'error').length,
    (count, before) => count > before && newest.refresh(),
  )

  function senderOf(userId: number | null) {
    const known = ChatParticipant.find(userId)
    // Somebody who has left the school may have spoken for it.
    const speaksForSchool = room().schoolId !== null && ![viewerId(), partyOf(room())].includes(userId ?? NaN)
    return {
      userId,
      type: known?.type ?? (speaksForSchool ? 'school-administrator' : auth.authUser!.type),
      firstName: known?.firstName ?? '',
      lastName: known?.lastName ?? '',
      avatar: known?.avatar ?? null,
    }
  }

  const days = computed(() => {
    const reader = {
      userId: viewerId(),
      isAdministrator: auth.authUser?.type === 'school-administrator',
      school: useSchoolStore(),
    }
    const known = new Map<number | null, ReturnType<typeof appearance>>()
    return daysOf(messages.value, (userId) => {
      if (!known.has(userId)) known.set(userId, appearance(reader, senderOf(userId)))
      return known.get(userId)!
    })
  })

  const loads = [newest, older, search]
  return {
    days,
    messages,
    hasMore,
    loading: computed(() => loads.some(({ loading }) => loading.value)),
    failed: computed(() => newest.failed.value || older.failed.value),
    retry: () => (older.failed.value ? more() : newest.load()),
    more,
  }

  function more() {
    if (!hasMore.value || older.loading.value) return
    const times = messages.value.map(({ time }) => time)
    void older.load(pageAfter(times, oldest, perPage))
  }
}
