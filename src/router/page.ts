import type { RouteComponent, RouteMeta, RouteRecordRaw } from 'vue-router'

type Lazy = () => Promise<RouteComponent>

/** A page on its own, or inside the page of the route that holds it. */
export function page(
  path: string,
  name: string,
  pageName: string,
  component: Lazy,
  meta: RouteMeta = {},
): RouteRecordRaw {
  return { path, name, component, meta: { pageName, ...meta } }
}

/** A page in the frame with navigation and app bar. */
export const frame: typeof page = (path, name, pageName, component, meta) =>
  page(path, name, pageName, component, { layout: 'main', ...meta })

export const administrator: RouteMeta = { hasUserTypes: ['school-administrator'] }
export const teacher: RouteMeta = { hasUserTypes: ['teacher'] }
export const staff: RouteMeta = { hasUserTypes: ['school-administrator', 'teacher'] }
export const student: RouteMeta = { hasUserTypes: ['student'] }
export const parent: RouteMeta = { hasUserTypes: ['elter'] }
