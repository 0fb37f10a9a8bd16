/*
 * Loads chat rooms page by page into the ChatRoom store and derives the visible list from that
 * store, not from the answers. A room that is stored or changed elsewhere therefore appears or
 * moves without a new request. The first page is requested as soon as the composable is set up. A
 * new filter takes effect on the stored rooms at once and then loads page 1 again.
 */
import { computed, shallowRef } from 'vue'
import { ChatRoom } from '@/entities'
import { firstPage } from '@/helpers/PaginationState'
import { MessengerApi, type RoomFilters } from '@/services/MessengerApi'
import { useLoad } from '@/composables/useLoad'
import { useReturn } from '@/composables/useReturn'
import { pageAfter } from './conversation'
import { isReplaced, initRoomsForStudentsTeachers, initSchoolRoom, storeRooms } from './rooms'
import { useMessenger } from './useMessenger'

/** The user's conversations, those with news first. They grow by pages, and follow what is heard. */
export function useRooms() {
  const { pagination } = ChatRoom.state
  const { activeRoomId } = useMessenger()
  const filters = shallowRef<RoomFilters>({})
  let oldest = Infinity

  const { loading, failed, load, refresh } = useLoad(
    (page: number) =>
      MessengerApi.loadRooms({ ...filters.value, pagination: true, perPage: pagination.perPage, page }),
    ({ data, pagination: place = firstPage }) => {
      storeRooms(data)
      initSchoolRoom()
      initRoomsForStudentsTeachers()
      pagination.set(place)
      // Runs after storeRooms because the times are read from the stored rooms. An empty page
      // gives Infinity, as before the first answer, since Math.min without arguments returns that.
      oldest = Math.min(...ChatRoom.findIn(data.map(({ id }) => id)).map(({ time }) => time))
    },
    { again: [1] },
  )
  void load(1)

  // The open one stays in sight, though its messages are read by now.
  const isShown = (room: ChatRoom) => !isReplaced(room) && (room.id === activeRoomId.value || isWanted(room))
  const isWanted = ({ unSeenMessagesCount, conversationPartner }: ChatRoom) =>
    (!filters.value.unseenMessages || unSeenMessagesCount > 0) &&
    (!filters.value.userType || conversationPartner?.type === filters.value.userType)

  const rooms = computed(() =>
    ChatRoom.query()
      .where(isShown)
      .get()
      .map((room) => ({ room, time: room.createdAt ? room.time : -1 }))
      .sort((one, other) => other.time - one.time)
      .map(({ room }) => room),
  )

  // They may have been read on another device.
  useReturn(() => rooms.value.some((room) => room.unSeenMessagesCount) && refresh())

  return {
    loading,
    failed,
    rooms,
    filters,
    hasMore: computed(() => pagination.canGoNext),
    // Ignored while a page is loading. The open room may be listed without matching the filters,
    // so it is left out of the times from which the next page is worked out.
    more() {
      if (loading.value) return
      const listed = rooms.value.filter((room) => room.createdAt && isWanted(room))
      const times = listed.map(({ time }) => time)
      void load(pageAfter(times, oldest, pagination.perPage))
    },
    filter(wanted: RoomFilters) {
      filters.value = wanted
      void load(1)
    },
  }
}
