import { defineStore } from 'pinia'

const key = 'activeTeachers'

/** The instructors whose appointments the calendar shows; the order is that of their columns. */
export const useTeachersStore = defineStore('teachers', {
  state: () => ({ activeIds: JSON.parse(localStorage.getItem(key) ?? '[]') as number[] }),
  actions: {
    set(ids: readonly number[]) {
      this.activeIds = [...ids]
      localStorage.setItem(key, JSON.stringify(ids))
    },
    enable(id: number) {
      this.set([...new Set([...this.activeIds, id])].sort())
    },
    disable(id: number) {
      this.set(this.activeIds.filter((one) => one !== id).sort())
    },
  },
})
