import type { RouteRecordRaw } from 'vue-router'
import { administrator, frame, NotBuiltYet } from '@/router/page'

export const support: RouteRecordRaw[] = [
  frame('/support-center', 'support', 'route.support', NotBuiltYet, administrator),
  frame(
    '/support-center/ticket/:ticket',
    'support.ticket.view',
    'route.viewTicket',
    NotBuiltYet,
    administrator,
  ),
  frame('/patch-notes', 'patch-notes', 'route.patch-notes', NotBuiltYet, { needsNoChild: true }),
]
