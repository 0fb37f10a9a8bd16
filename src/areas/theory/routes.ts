import type { RouteRecordRaw } from 'vue-router'
import { anyId } from '@/helpers/query'
import { administrator, frame, page, student, teacher } from '@/router/page'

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
  // What no page holds yet; journeys open it, and the shipped program has none of it.
  ...(import.meta.env.DEV
    ? [
        frame(
          '/fixture/topic-schedule',
          'fixture.topic-schedule',
          'route.theory',
          () => import('./TopicSchedule.fixture.vue'),
          student,
        ),
      ]
    : []),
]
