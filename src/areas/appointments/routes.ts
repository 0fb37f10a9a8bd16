/*
 * Declares the pages for a single appointment and for the list, both loaded by dynamic import;
 * only the list is also passed administrator.
 */
import type { RouteRecordRaw } from 'vue-router'
import { anyId } from '@/helpers/query'
import { administrator, frame } from '@/router/page'

export const appointments: RouteRecordRaw[] = [
  frame(
    `/calendar/appointment/:id${anyId}`,
    'calendar.appointment',
    'route.appointmentDetails',
    () => import('./details/AppointmentDetails.vue'),
  ),
  frame(
    '/appointments',
    'appointments',
    'route.appointments',
    () => import('./list/Appointments.vue'),
    administrator,
  ),
]
