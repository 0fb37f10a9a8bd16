import type { RouteRecordRaw } from 'vue-router'
import { administrator, frame } from '@/router/page'

export const appointments: RouteRecordRaw[] = [
  frame(
    '/calendar/appointment/:id(\\d+)',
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
