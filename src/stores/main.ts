import { defineStore } from 'pinia'
import { storage } from '@/helpers/storage'
import type { Refusal } from '@/services/answers'
import { useAuthStore } from './auth'
import { useSchoolStore } from './school'

type ErrorSheet = {
  status: 'show' | null
  message: string
  errors: Record<string, string | string[]>
}

/** The frame: what is open, how lists are shown, and the sheet that tells why an action was refused. */
export const useMainStore = defineStore('main', {
  state: () => ({
    showSideBar: false,
    showFiltersMenu: false,
    showNotificationMenu: false,
    itemsView: storage.oneOf('list-type', ['grid', 'list'], 'grid'),
    isSidebarMinimized: storage.flag('isSidebarMinimized'),
    errorBottomSheet: { status: null, message: '', errors: {} } as ErrorSheet,
    /** Refusals that came while the sheet showed another. */
    waitingErrorSheets: [] as ErrorSheet[],
  }),
  getters: {
    showSplashScreen: () => {
      const { loaded, dataLoaded } = useSchoolStore()
      return !(loaded && dataLoaded && useAuthStore().userLoaded)
    },
  },
  actions: {
    toggleErrorBottomSheet({ status = null, message = '', errors = {} }: Partial<ErrorSheet> = {}) {
      const sheet = { status, message, errors }
      if (status && this.errorBottomSheet.status) this.waitingErrorSheets.push(sheet)
      else this.errorBottomSheet = status ? sheet : (this.waitingErrorSheets.shift() ?? sheet)
    },
    /** For the `tell` of a submission. Its requests are sent with `isToldByCaller`. */
    tellInSheet(refusal: Refusal) {
      this.toggleErrorBottomSheet({ ...refusal, status: 'show' })
    },
    toggleItemsView() {
      this.itemsView = this.itemsView === 'list' ? 'grid' : 'list'
      storage.set('list-type', this.itemsView)
    },
    minimizeMenu(isMinimized: boolean) {
      this.isSidebarMinimized = isMinimized
      storage.set('isSidebarMinimized', isMinimized)
    },
  },
})
