/*
 * The calendar's route, whose page is imported on demand.
 */
import type { RouteRecordRaw } from 'vue-router'
import { frame } from '@/router/page'

export const calendar: RouteRecordRaw[] = [
  frame('/calendar', 'calendar', 'route.calendar', () => import('./Calendar.vue')),
]
