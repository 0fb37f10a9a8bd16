import { defineStore } from 'pinia'
import { ServiceError, type Answer } from '@/services/answers'
import { useAuthStore } from './auth'
import { useSchoolStore } from './school'

type ErrorSheet = {
  /** `pending` while an action runs whose failure the sheet will tell, `show` when it is to be read. */
  status: 'pending' | 'show' | null
  message: string
  errors: Record<string, string | string[]>
}

/** The frame: what is open, how lists are shown, and the sheet that tells why an action was refused. */
export const useMainStore = defineStore('main', {
  state: () => ({
    showSideBar: false,
    showFiltersMenu: false,
    showNotificationMenu: false,
    itemsView: localStorage.getItem('list-type') === 'list' ? ('list' as const) : ('grid' as 'list' | 'grid'),
    isSidebarMinimized: localStorage.getItem('isSidebarMinimized') === 'true',
    errorBottomSheet: { status: null, message: '', errors: {} } as ErrorSheet,
  }),
  getters: {
    showSplashScreen: () => {
      const { loaded, dataLoaded } = useSchoolStore()
      return !(loaded && dataLoaded && useAuthStore().userLoaded)
    },
  },
  actions: {
    toggleErrorBottomSheet({ status = null, message = '', errors = {} }: Partial<ErrorSheet> = {}) {
      this.errorBottomSheet = { status, message, errors }
    },
    /** Runs an action whose refusal the sheet tells. While it runs, the client stays silent about it. */
    async tellInSheet<T>(send: () => Promise<Answer<T> | false>): Promise<Answer<T> | false> {
      this.toggleErrorBottomSheet({ status: 'pending' })
      let refusal: Partial<ErrorSheet> | undefined
      try {
        return await send()
      } catch (error) {
        if (!(error instanceof ServiceError)) throw error
        refusal = { status: 'show', message: error.data.message, errors: error.data.errors }
        return false
      } finally {
        this.toggleErrorBottomSheet(refusal)
      }
    },
    toggleItemsView() {
      this.itemsView = this.itemsView === 'list' ? 'grid' : 'list'
      localStorage.setItem('list-type', this.itemsView)
    },
    minimizeMenu(isMinimized: boolean) {
      this.isSidebarMinimized = isMinimized
      localStorage.setItem('isSidebarMinimized', String(isMinimized))
    },
  },
})
