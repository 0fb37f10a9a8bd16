import { defineStore } from 'pinia'
import { PackageVersion } from '@/helpers/PackageVersion'

const countdown = 300
const postponed = 5 * 60 * 1000

// Not part of the state: a reset must stop them, not forget them.
let interval: ReturnType<typeof setInterval> | undefined
let postponing: ReturnType<typeof setTimeout> | undefined

/** The prompt that a newer version of the web program is there, with the time until it loads itself. */
export const useUpdateNotificationDialogStore = defineStore('updateNotificationDialog', {
  state: () => ({
    dialogState: false,
    newVersion: null as string | null,
    secondsLeft: countdown,
  }),
  getters: {
    secondsAsMinutesAndSeconds({ secondsLeft }) {
      const seconds = Math.max(0, secondsLeft)
      return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`
    },
  },
  actions: {
    setVersion(version: string) {
      this.newVersion = version
    },
    openDialog() {
      if (!this.newVersion || this.newVersion === PackageVersion) return
      this.stopTimer()
      this.dialogState = true
      interval = setInterval(() => this.secondsLeft--, 1000)
    },
    closeDialog() {
      this.stopTimer()
      this.dialogState = false
    },
    postpone() {
      this.closeDialog()
      postponing = setTimeout(() => this.openDialog(), postponed)
    },
    stopTimer() {
      clearInterval(interval)
      clearTimeout(postponing)
      this.secondsLeft = countdown
    },
  },
})
