import { computed, onScopeDispose, shallowRef, watch } from 'vue'
import { ChatMessage, ChatParticipant, ChatRoom } from '@/entities'
import { EventBus } from '@/helpers/EventBus'
import { firstPage, type Paged } from '@/helpers/PaginationState'
import { MessengerApi, type MessageRecord } from '@/services/MessengerApi'
import { useAuthStore } from '@/stores/auth'
import { useMessengerStore, type Stretch } from '@/stores/messenger'
import { useSchoolStore } from '@/stores/school'
import { useChannel } from '@/composables/useChannel'
import { useLoad } from '@/composables/useLoad'
import { useReturn } from '@/composables/useReturn'
import { appearance, daysOf } from './conversation'
import { loadParticipants, partyOf, peopleOf, storeFound, viewerId } from './rooms'

/** Milliseconds in which messages that arrive are marked as read together. */
const readingPause = 1000

/** The messages of a room. Loading their first page tells the service that they were read. */
export function useConversation(room: () => ChatRoom) {
  const auth = useAuthStore()
  const messenger = useMessengerStore()
  /** From the latest message on. Until it reaches back to what was read before, page by page follows: some were missed. */
  const read = shallowRef<Stretch>({ ids: new Set(), hasMore: false })
  let perPage = 1

  // One's own name need not be asked for.
  const { firstName, lastName, avatar } = auth.parentSelectedStudent ?? auth.authUser!
  const type = auth.actsAsStudent ? 'student' : auth.authUser?.type
  ChatParticipant.insert({ userId: viewerId(), type, firstName, lastName, avatar })

  const messages = computed(() => ChatMessage.query().where('roomId', room().id).get())

  const send = (page: number) => MessengerApi.loadMessages({ roomId: room().id, page })
  function store({ data, pagination = firstPage }: Paged<MessageRecord>, page = 1) {
    ChatMessage.merge(data)
    perPage = Math.max(perPage, data.length)
    const latest = read.value
    const before = messenger.read.get(room().id)
    const reaches = ({ ids }: Stretch) => data.some(({ id }) => ids.has(id))
    const hasMore = pagination.currentPage < pagination.lastPage
    const parts: Stretch[] = [{ ids: new Set(data.map(({ id }) => id)), hasMore }]
    const goesOn = page > 1 || reaches(latest)
    if (goesOn) parts.push(latest)
    const isBack = before && (before === latest ? goesOn : reaches(before))
    if (isBack) parts.push(before)
    read.value = {
      ids: new Set(parts.flatMap(({ ids }) => [...ids])),
      hasMore: parts.every((part) => part.hasMore),
    }
    if (isBack || !before || !read.value.hasMore) messenger.read.set(room().id, read.value)
    // What is on its way goes on from before the gap.
    else if (!goesOn) loadNext()
    else if (page === 1 || read.value.ids.size > latest.ids.size) more()
  }
  const older = useLoad(send, store, { again: false })
  const newest = useLoad(
    // Behind another window nobody reads: what arrives stays unread until the user is back.
    async () => (document.hidden ? { data: undefined } : send(1)),
    (answer) => {
      if (!answer) return
      store(answer)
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
    hasMore: computed(() => read.value.hasMore),
    loading: computed(() => loads.some(({ loading }) => loading.value)),
    failed: computed(() => newest.failed.value || older.failed.value),
    retry: () => (older.failed.value ? more() : newest.load()),
    more,
  }

  function more() {
    if (read.value.hasMore && !older.loading.value) loadNext()
  }
  function loadNext() {
    void older.load(Math.floor(read.value.ids.size / perPage) + 1)
  }
}
