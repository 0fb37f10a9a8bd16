/*
 * Lists the route records for administrators, instructors and exam statistics. The page components
 * sit behind dynamic imports, so the code of a page is fetched when its route is first visited.
 * Work time hangs below an instructor's details as a child route; it spreads `staff`, while the
 * route above it spreads `administrator`.
 */
import type { RouteRecordRaw } from 'vue-router'
import { anyId } from '@/helpers/query'
import { administrator, frame, page, staff } from '@/router/page'

export const teachers: RouteRecordRaw[] = [
  frame(
    '/administrators',
    'administrators',
    'route.administrators',
    () => import('./administrators/Administrators.vue'),
    administrator,
  ),
  frame('/teachers', 'teachers', 'route.teachers', () => import('./list/Teachers.vue'), administrator),
  {
    ...frame(
      `/teachers/:id${anyId}`,
      'teachers.teacher',
      'route.teacherDetails',
      () => import('./profile/Teacher.vue'),
      {
        ...administrator,
        parent: 'teachers',
      },
    ),
    children: [
      page(
        'work-time',
        'teachers.teacher.work-time',
        'route.teacherWorkTime',
        () => import('./work-time/TeacherWorkTime.vue'),
        {
          ...staff,
          parent: 'teachers.teacher',
        },
      ),
    ],
  },
  frame(
    '/exam-statistics',
    'exam-statistics',
    'route.examStatistics',
    () => import('./exam-statistics/ExamStatistics.vue'),
    administrator,
  ),
]
