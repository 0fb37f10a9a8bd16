import { defineStore } from 'pinia'
import { Child } from '@/entities'
import { ChildrenApi } from '@/services/ChildrenApi'

export const useChildrenStore = defineStore('children', {
  state: () => ({ loadingChildren: false, failed: false }),
  actions: {
    async fetchChildren() {
      this.loadingChildren = true
      try {
        const answer = await ChildrenApi.load()
        if (answer) Child.create(answer.data)
        this.failed = !answer
      } catch (error) {
        console.error(error)
        this.failed = true
      } finally {
        this.loadingChildren = false
      }
    },
  },
})
