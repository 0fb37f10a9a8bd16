/*
 * Lists the theory routes: the scanner, opened with an id and given `teacher`, and two pages given
 * `administrator`. Their components load on demand.
 */
import type { RouteRecordRaw } from 'vue-router'
import { anyId } from '@/helpers/query'
import { administrator, frame, page, teacher } from '@/router/page'

export const theory: RouteRecordRaw[] = [
  page(`/scanner/:id${anyId}`, 'scanner', 'Scanner', () => import('./Scanner.vue'), teacher),
  frame('/theory', 'theory', 'route.theory', () => import('./Theory.vue'), administrator),
  frame(
    '/theory/attendance',
    'theory-attendance',
    'route.theory',
    () => import('./TheoryAttendance.vue'),
    administrator,
  ),
]
