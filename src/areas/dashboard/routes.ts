import type { RouteRecordRaw } from 'vue-router'
import { frame } from '@/router/page'

export const dashboard: RouteRecordRaw[] = [
  frame('/dashboard', 'dashboard', 'route.dashboard', () => import('./Dashboard.vue')),
]
