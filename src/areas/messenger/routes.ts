import type { RouteRecordRaw } from 'vue-router'
import { frame } from '@/router/page'

export const messenger: RouteRecordRaw[] = [
  frame('/messenger', 'messenger', 'route.messenger', () => import('./Messenger.vue')),
]
