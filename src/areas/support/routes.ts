import type { RouteRecordRaw } from 'vue-router'
import { administrator, frame } from '@/router/page'

export const support: RouteRecordRaw[] = [
  frame(
    '/support-center',
    'support',
    'route.support',
    () => import('./tickets/SupportCenterIndex.vue'),
    administrator,
  ),
  frame(
    '/support-center/ticket/:ticket',
    'support.ticket.view',
    'route.viewTicket',
    () => import('./tickets/ViewTicket.vue'),
    administrator,
  ),
  frame('/patch-notes', 'patch-notes', 'route.patch-notes', () => import('./patch-notes/PatchNotes.vue'), {
    needsNoChild: true,
  }),
]
