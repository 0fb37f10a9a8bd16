import { defineStore } from 'pinia'
import { storage } from '@/helpers/storage'

export const useMessengerStore = defineStore('messenger', {
  state: () => ({
    isSideBarMini: storage.flag('isSideBarMini'),
    /** User ids of the people who are on the school's presence channel now. */
    onlineParticipantsIds: new Set<number>(),
  }),
  actions: {
    toggleSideBar() {
      this.isSideBarMini = !this.isSideBarMini
      storage.set('isSideBarMini', this.isSideBarMini)
    },
    /** A whole school may come online at once: one write, however many they are. */
    setOnline(userIds: readonly number[]) {
      this.onlineParticipantsIds = new Set(userIds)
    },
    isOnline(userId: number) {
      this.onlineParticipantsIds.add(userId)
    },
    isOffline(userId: number) {
      this.onlineParticipantsIds.delete(userId)
    },
  },
})
