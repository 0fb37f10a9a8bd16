import { defineStore } from 'pinia'
import { storage } from '@/helpers/storage'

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
    /**
     * Ids of the messages that the service has listed as the latest of their conversation. What is only heard of doesn't
     * count: others may have been missed before it.
     */
    listed: new Set<string>(),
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
