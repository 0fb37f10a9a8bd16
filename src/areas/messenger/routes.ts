import type { RouteRecordRaw } from 'vue-router'
import { frame, NotBuiltYet } from '@/router/page'

export const messenger: RouteRecordRaw[] = [frame('/messenger', 'messenger', 'route.messenger', NotBuiltYet)]
