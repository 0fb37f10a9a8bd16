import { defineStore } from 'pinia'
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
