import type { RouteRecordRaw } from 'vue-router'
import { administrator, frame, page } from '@/router/page'

/** Takes the pages that other areas have inside the school's settings. */
export const school = (settingsPages: RouteRecordRaw[]): RouteRecordRaw[] => [
  {
    ...frame(
      '/settings',
      'school-settings',
      'route.schoolSettings.title',
      () => import('./SchoolSettings.vue'),
      administrator,
    ),
    children: [
      page(
        'demo-mode',
        'school-settings.demo-mode',
        'route.schoolSettings.children.demoMode',
        () => import('./DemoMode.vue'),
        { isOpen: ({ school }) => school.isDemoModeEnabled, insteadOpens: () => '/settings/general' },
      ),
      page(
        'general',
        'school-settings.general',
        'route.schoolSettings.children.general',
        () => import('./general/General.vue'),
      ),
      page(
        'limits',
        'school-settings.limits',
        'route.schoolSettings.children.limits',
        () => import('./limits/Limits.vue'),
      ),
      page(
        'holidays',
        'school-settings.holidays',
        'route.schoolSettings.children.holidays',
        () => import('./Holidays.vue'),
      ),
      page(
        'event-styles',
        'school-settings.event-styles',
        'route.schoolSettings.children.eventStyles',
        () => import('./event-styles/EventStyles.vue'),
      ),
      page(
        'digital-attendance',
        'school-settings.digital-attendance',
        'route.schoolSettings.children.digitalAttendance',
        () => import('./DigitalAttendance.vue'),
      ),
      page(
        'notifications',
        'school-settings.notifications',
        'route.schoolSettings.children.notifications',
        () => import('./Notifications.vue'),
      ),
      page(
        'custom-messages',
        'school-settings.custom-messages',
        'route.schoolSettings.children.customMessages',
        () => import('./CustomMessages.vue'),
      ),
      page(
        'cars-park',
        'school-settings.cars-park',
        'route.schoolSettings.children.carsPark',
        () => import('./CarsPark.vue'),
      ),
      page(
        'click-and-learn',
        'school-settings.clicklearn',
        'route.schoolSettings.children.clicklearn',
        () => import('./RedazIdoVurez.vue'),
        { isOpen: ({ school }) => school.hasRedazIdoVurez },
      ),
      ...settingsPages,
    ],
  },
  frame(
    '/addresses',
    'addresses',
    'route.addresses',
    () => import('./addresses/Addresses.vue'),
    administrator,
  ),
  frame(
    '/recycle-bin',
    'recycle-bin',
    'route.recycleBin',
    () => import('./recycle-bin/RecycleBin.vue'),
    administrator,
  ),
  frame(
    '/recycle-bin/:recyclable(students|events|vehicles)',
    'recycle-bin.recyclable',
    'route.recycleBin',
    () => import('./recycle-bin/Recyclable.vue'),
    administrator,
  ),
]
