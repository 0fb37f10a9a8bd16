import { defineStore } from 'pinia'
import { storage } from '@/helpers/storage'

const key = 'activeTeachers'
const isId = (entry: unknown) => typeof entry === 'number'

/** The instructors whose appointments the calendar shows; the order is that of their columns. */
export const useTeachersStore = defineStore('teachers', {
  state: () => ({ activeIds: storage.list(key, isId) }),
  actions: {
    set(ids: readonly number[]) {
      this.activeIds = [...ids]
      storage.set(key, ids)
    },
    // Both keep the ids in the order of texts: 10 stands before 9.
    enable(id: number) {
      this.set([...new Set([...this.activeIds, id])].sort())
    },
    disable(id: number) {
      this.set(this.activeIds.filter((one) => one !== id).sort())
    },
  },
})
