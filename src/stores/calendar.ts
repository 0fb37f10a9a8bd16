import { defineStore } from 'pinia'
import type { AppointmentType } from '@/entities/AppointmentEntity'
import { EventType } from '@/entities/EventType'
import {
  calendarDays,
  calendarLayouts,
  type CalendarDay,
  type CalendarLayout,
} from '@/helpers/CalendarDateRange'
import { isDay, today, type Day } from '@/helpers/days'
import { regionsOf } from '@/helpers/PublicHolidays'
import { storage } from '@/helpers/storage'
import { useAuthStore } from './auth'
import { useSchoolStore } from './school'

const monthOf = (day: Day) => day.slice(0, 7)

let lastId = 0

/** What the calendar shows: days, layout, columns, types of appointment. */
export const useCalendarStore = defineStore('calendar', {
  state: () => {
    const stored = storage.get('calendarActiveDate')
    const activeDate: Day = stored && isDay(stored) ? stored : today()
    return {
      /** Follows the clock while the calendar is open. */
      today: today(),
      activeDate,
      /** "yyyy-MM"; the small calendar can show another one than that of the chosen day. */
      activeMonth: monthOf(activeDate),
      calendarLayout: storage.oneOf('calendarLayout', calendarLayouts, 'LAYOUT_WEEK'),
      /** Administrators may give each shown instructor a column. */
      calendarSeparateTeachers: storage.flag('calendarSeparateTeachers'),
      isSidebarEnabled: storage.flag('calendarSidebarEnabled', true),
      /** The types of appointment that the user has hidden. */
      hiddenEvents: [] as AppointmentType[],
      /** What the calendar waits for now. */
      running: [] as number[],
      /** The newest load; older ones that are still under way write nothing any more. */
      newestLoad: null as { id: number; period: string } | null,
    }
  },
  getters: {
    /** Appointments are being loaded or deleted. */
    loader: ({ running }) => running.length > 0,
    /** Everybody else has no switch for it, and may sit at an administrator's device. */
    hasTeacherColumns: ({ calendarSeparateTeachers }) =>
      calendarSeparateTeachers && useAuthStore().authUser?.type === 'school-administrator',
    activeEvents: ({ hiddenEvents }) =>
      EventType.all().flatMap(({ id }) => (id && !hiddenEvents.includes(id) ? id : [])),
    schoolRegions: () => regionsOf(useSchoolStore().regions),
    days({ activeDate, calendarLayout, today }): CalendarDay[] {
      return calendarDays(activeDate, calendarLayout, this.schoolRegions, today)
    },
  },
  actions: {
    setCalendarDate({ activeDate, month }: { activeDate?: Day; month?: string }) {
      if (activeDate) {
        this.activeDate = activeDate
        storage.set('calendarActiveDate', activeDate)
      }
      if (month) this.activeMonth = month
    },
    updateCalendarLayout(layout: CalendarLayout) {
      this.calendarLayout = layout
      storage.set('calendarLayout', layout)
    },
    toggleSeparateTeachers(isSeparate: boolean) {
      this.calendarSeparateTeachers = isSeparate
      storage.set('calendarSeparateTeachers', isSeparate)
    },
    toggleSidebar(isEnabled: boolean) {
      this.isSidebarEnabled = isEnabled
      storage.set('calendarSidebarEnabled', isEnabled)
    },
    appointmentFilterToggle(type: AppointmentType) {
      this.hiddenEvents = this.hiddenEvents.includes(type)
        ? this.hiddenEvents.filter((one) => one !== type)
        : [...this.hiddenEvents, type]
    },
    isLoaded(period: string) {
      return this.newestLoad?.period === period
    },
    /** Gives a test whether the load is still the newest one. */
    startLoad(period: string) {
      const id = ++lastId
      this.newestLoad = { id, period }
      return () => this.newestLoad?.id === id
    },
    forgetLoad() {
      this.newestLoad = null
    },
    /** Shows that the calendar is busy until the work has ended, however much else is under way. */
    async whileLoading<T>(work: () => Promise<T>): Promise<T> {
      const id = ++lastId
      this.running.push(id)
      try {
        return await work()
      } finally {
        this.running = this.running.filter((one) => one !== id)
      }
    },
  },
})
