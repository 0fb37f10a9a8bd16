import { defineStore } from 'pinia'
import { markRaw } from 'vue'
import { storage } from '@/helpers/storage'

/** Messages of a room between which none is missing. What is only heard of is none: others may have been missed before it. */
export interface Stretch {
  ids: ReadonlySet<string>
  /** The room has older ones. */
  hasMore: boolean
}

export const useMessengerStore = defineStore('messenger', {
  state: () => ({
    isSideBarMini: storage.flag('isSideBarMini'),
    /** User ids of the people who are on the school's presence channel now. */
    onlineParticipantsIds: new Set<number>(),
    /** Rooms that began on this device, and the service's rooms that took their place. */
    replacedRooms: {} as Record<string, string>,
    /** What was typed and not sent, by the party that it is for. */
    drafts: {} as Record<string, string>,
    /** Ids of the messages that wait until their room is made, by party, too. */
    waiting: new Map<unknown, string[]>(),
    /** What was read of each room up to the latest message. */
    read: markRaw(new Map<string, Stretch>()),
  }),
  getters: {
    currentId:
      ({ replacedRooms }) =>
      (roomId: string) =>
        replacedRooms[roomId] ?? roomId,
  },
  actions: {
    replaceRoom(local: string, room: string) {
      this.replacedRooms[local] = room
    },
    toggleSideBar() {
      this.isSideBarMini = !this.isSideBarMini
      storage.set('isSideBarMini', this.isSideBarMini)
    },
    /** A whole school may come online at once: one write, however many they are. */
    setOnline(userIds: readonly number[]) {
      this.onlineParticipantsIds = new Set(userIds)
    },
    addOnline(userId: number) {
      this.onlineParticipantsIds.add(userId)
    },
    removeOnline(userId: number) {
      this.onlineParticipantsIds.delete(userId)
    },
  },
})
