import { defineStore } from 'pinia'
import { Parent } from '@/entities'
import { ParentsApi } from '@/services/ParentsApi'

export const useParentsStore = defineStore('parents', {
  state: () => ({ loadingParents: false, failed: false }),
  actions: {
    async fetchParents() {
      this.loadingParents = true
      try {
        const answer = await ParentsApi.getParentsList()
        if (answer) Parent.create(answer.data)
        this.failed = !answer
      } catch (error) {
        console.error(error)
        this.failed = true
      } finally {
        this.loadingParents = false
      }
    },
  },
})
