import type { RouteRecordRaw } from 'vue-router'
import { administrator, frame, NotBuiltYet, page, staff } from '@/router/page'

export const teachers: RouteRecordRaw[] = [
  frame(
    '/administrators',
    'administrators',
    'route.administrators',
    () => import('./administrators/Administrators.vue'),
    administrator,
  ),
  frame('/teachers', 'teachers', 'route.teachers', NotBuiltYet, administrator),
  {
    ...frame('/teachers/:id', 'teachers.teacher', 'route.teacherDetails', NotBuiltYet, {
      ...administrator,
      parent: 'teachers',
    }),
    children: [
      page('work-time', 'teachers.teacher.work-time', 'route.teacherWorkTime', NotBuiltYet, {
        ...staff,
        parent: 'teachers.teacher',
      }),
    ],
  },
  frame('/exam-statistics', 'exam-statistics', 'route.examStatistics', NotBuiltYet, administrator),
]
