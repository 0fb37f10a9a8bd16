/*
 * Builds the route tree of a user's own settings: one frame with its pages as children, whose
 * components are loaded by dynamic imports. The frame's record is spread into a new object so that
 * `children` can be added to it. Conditions for opening a page go in as the last argument of
 * `frame` or `page`.
 */
import type { RouteRecordRaw } from 'vue-router'
import { frame, page, student, teacher } from '@/router/page'

/**
 * The frame sets `needsNoChild` to true, and the notifications page sets it to false for itself.
 * For the parents page the order counts: its own `isOpen` comes after the spread of `student` and
 * would replace one from there.
 */
export const settings: RouteRecordRaw[] = [
  {
    ...frame(
      '/personal-settings',
      'personal-settings',
      'route.personalSettings.title',
      () => import('./PersonalSettings.vue'),
      { needsNoChild: true },
    ),
    children: [
      page(
        'profile',
        'personal-settings.profile',
        'route.personalSettings.children.profile',
        () => import('./Profile.vue'),
      ),
      page(
        'change-password',
        'personal-settings.password',
        'route.personalSettings.children.changePassword',
        () => import('./ChangePassword.vue'),
        { isGate: true },
      ),
      page(
        'teacher-settings',
        'personal-settings.teacher-settings',
        'route.personalSettings.children.teacher',
        () => import('./TeacherSettings.vue'),
        teacher,
      ),
      page(
        'notifications',
        'personal-settings.notifications',
        'route.personalSettings.children.notifications',
        () => import('./Notifications.vue'),
        { needsNoChild: false },
      ),
      page(
        'calendar-settings',
        'personal-settings.calendar-settings',
        'route.personalSettings.children.calendarSettings',
        () => import('./CalendarSettings.vue'),
        teacher,
      ),
      page(
        'parents',
        'personal-settings.parents',
        'route.personalSettings.children.parents',
        () => import('./Parents.vue'),
        { ...student, isOpen: ({ user }) => user.type === 'student' },
      ),
    ],
  },
]
