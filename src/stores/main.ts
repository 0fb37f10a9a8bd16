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

const closedSheet = (): ErrorSheet => ({ status: null, message: '', errors: {} })

/** The frame: what is open, how lists are shown, and the sheet that tells why an action was refused. */
export const useMainStore = defineStore('main', {
  state: () => ({
    showSideBar: false,
    showFiltersMenu: false,
    showNotificationMenu: false,
    itemsView: localStorage.getItem('list-type') === 'list' ? ('list' as const) : ('grid' as 'list' | 'grid'),
    isSidebarMinimized: localStorage.getItem('isSidebarMinimized') === 'true',
    errorBottomSheet: closedSheet(),
  }),
  getters: {
    showSplashScreen: () => {
      const { loaded, dataLoaded } = useSchoolStore()
      return !(loaded && dataLoaded && useAuthStore().userLoaded)
    },
  },
  actions: {
    toggleErrorBottomSheet(sheet: Partial<ErrorSheet> = {}) {
      this.errorBottomSheet = { ...closedSheet(), ...sheet }
    },
    /** Runs an action whose refusal the sheet tells. While it runs, the client stays silent about it. */
    async tellInSheet<T>(send: () => Promise<Answer<T> | false>): Promise<Answer<T> | false> {
      this.toggleErrorBottomSheet({ status: 'pending' })
      try {
        const answer = await send()
        this.toggleErrorBottomSheet()
        return answer
      } catch (error) {
        if (!(error instanceof ServiceError)) throw error
        this.toggleErrorBottomSheet({
          status: 'show',
          message: error.data.message,
          errors: error.data.errors,
        })
        return false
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
