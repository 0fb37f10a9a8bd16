import { computed, onScopeDispose, ref, watch } from 'vue'
import { ChatMessage, ChatParticipant, ChatRoom } from '@/entities'
import { firstPage } from '@/helpers/PaginationState'
import { MessengerApi } from '@/services/MessengerApi'
import { useAuthStore } from '@/stores/auth'
import { useSchoolStore } from '@/stores/school'
import { useLoad } from '@/composables/useLoad'
import { appearance, daysOf, pageAfter } from './conversation'
import { loadParticipants, partyOf, peopleOf, storeFound, viewerId } from './rooms'

/** Milliseconds in which messages that arrive are marked as read together. */
const readingPause = 1000

/** The messages of a room. Loading their first page tells the service that they were read. */
export function useConversation(room: () => ChatRoom) {
  const auth = useAuthStore()
  const hasMore = ref(false)
  let oldest = Infinity
  let perPage = 1

  const messages = computed(() => ChatMessage.query().where('roomId', room().id).get())

  const {
    loading: isLoading,
    failed,
    load,
    refresh,
  } = useLoad(
    (page: number) => MessengerApi.loadMessages({ roomId: room().id, page }),
    ({ data, pagination = firstPage }, page) => {
      const rows = ChatMessage.merge(data)
      oldest = Math.min(...rows.map(({ time }) => time))
      perPage = Math.max(perPage, data.length)
      hasMore.value = pagination.currentPage < pagination.lastPage
      if (page === 1) setSeen()
    },
    { again: [1] },
  )

  // The service may have a room that this device hasn't heard of.
  const search = useLoad(() => MessengerApi.loadRoomsWith(peopleOf(room())), storeFound)

  watch(
    () => (room().createdAt ? room().id : undefined),
    (id) => void (id ? load(1) : search.load()),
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
    if (all) void auth.getAuthUser()
  }

  let reading: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(reading))
  watch(
    () => room().lastMessageId,
    () => {
      if (room().lastMessage?.userId === auth.authUser?.userId) return
      reading ??= setTimeout(() => {
        reading = undefined
        refresh()
      }, readingPause)
    },
  )

  function senderOf(userId: number | null) {
    const self = auth.parentSelectedStudent ?? auth.authUser
    const known = ChatParticipant.find(userId)
    const { firstName, lastName, avatar } = (userId === viewerId() ? self : known) ?? {}
    // Somebody who has left the school may have spoken for it.
    const speaksForSchool = room().schoolId !== null && ![viewerId(), partyOf(room())].includes(userId ?? NaN)
    return {
      userId,
      type: known?.type ?? (speaksForSchool ? 'school-administrator' : auth.authUser!.type),
      firstName: firstName ?? '',
      lastName: lastName ?? '',
      avatar: avatar ?? null,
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

  return {
    days,
    messages,
    hasMore,
    loading: computed(() => isLoading.value || search.loading.value),
    failed,
    reload: () => load(1),
    more() {
      if (!hasMore.value || isLoading.value) return
      const times = messages.value.map(({ time }) => time)
      void load(pageAfter(times, oldest, perPage))
    },
  }
}
