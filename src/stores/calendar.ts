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

/** From the first to the last day. */
export interface Period {
  from: Day
  to: Day
}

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
      /** The days whose appointments have been read. */
      known: [] as Period[],
      /** Appointments are being read. */
      loader: false,
      /** They could not be read. */
      failed: false,
    }
  },
  getters: {
    /** The device remembers the choice, also when somebody signs in who has no switch for it. */
    hasTeacherColumns: ({ calendarSeparateTeachers }) =>
      calendarSeparateTeachers && useAuthStore().authUser?.type === 'school-administrator',
    activeEvents: ({ hiddenEvents }) =>
      EventType.all().flatMap(({ id }) => (hiddenEvents.includes(id) ? [] : id)),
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
    /** Whoever looked at today finds the new day when the device wakes up. */
    followClock(day: Day) {
      const isLeft = day !== this.today && this.activeDate === this.today
      if (isLeft) this.setCalendarDate({ activeDate: day, month: monthOf(day) })
      this.today = day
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
      if (this.hiddenEvents.includes(type)) this.showEvents(type)
      else this.hiddenEvents.push(type)
    },
    showEvents(type: AppointmentType) {
      this.hiddenEvents = this.hiddenEvents.filter((one) => one !== type)
    },
    isKnown(first: Day, last = first) {
      return this.known.some(({ from, to }) => from <= first && last <= to)
    },
    /** Reads anew what is shown. */
    refresh() {
      this.known = []
    },
  },
})
