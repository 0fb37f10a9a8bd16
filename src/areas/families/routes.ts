import type { RouteRecordRaw } from 'vue-router'
import { frame, page, parent } from '@/router/page'

export const families: RouteRecordRaw[] = [
  page(
    '/create-parent-account',
    'create-parent-account',
    'route.createParentAccount',
    () => import('./CreateParentAccount.vue'),
    { access: 'open' },
  ),
  frame(
    '/children-accounts',
    'children-accounts',
    'route.childrenAccounts',
    () => import('./ChildrenAccounts.vue'),
    { ...parent, needsNoChild: true, isOpen: ({ hasChild }) => !hasChild },
  ),
]
