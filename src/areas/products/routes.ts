/*
 * Declares the pages for price lists, happy hours, service templates, print media and the
 * platform, and one more for the school's settings. Each component is imported inside a function,
 * so its code is loaded only when the route needs it. The routes in products all carry the
 * administrator options, and two of them add a condition on the school.
 */
import type { RouteRecordRaw } from 'vue-router'
import { administrator, frame, page } from '@/router/page'

export const products: RouteRecordRaw[] = [
  frame(
    '/price-lists',
    'price-lists',
    'route.priceLists',
    () => import('./price-lists/Index.vue'),
    administrator,
  ),
  frame('/price-lists/:id', 'price-list', 'route.priceList', () => import('./price-lists/PriceList.vue'), {
    ...administrator,
    parent: 'price-lists',
  }),
  frame('/happy-hours', 'happy-hours', 'route.happyHours', () => import('./happy-hours/HappyHours.vue'), {
    ...administrator,
    // Stands after the spread, so it would win over an isOpen among the administrator options.
    isOpen: ({ school }) => school.hasHappyHours,
  }),
  frame(
    '/service-templates',
    'service-templates',
    'route.serviceTemplates',
    () => import('./service-templates/ServiceTemplates.vue'),
    administrator,
  ),
  frame(
    '/print-media',
    'print-media',
    'route.print-media',
    () => import('./print-media/PrintMedia.vue'),
    administrator,
  ),
  frame(
    '/click-and-learn',
    'click-and-learn',
    'route.redazIdoVurez',
    () => import('./platform/RedazIdoVurez.vue'),
    {
      ...administrator,
      // The feature must be switched on and a key must be stored. Boolean turns the key into a
      // plain yes or no, so a missing or empty one keeps the page closed.
      isOpen: ({ school }) => school.hasRedazIdoVurez && Boolean(school.redazIdoVurezApiKey),
    },
  ),
]

/** Inside the school's settings. */
export const productSettings: RouteRecordRaw[] = [
  page(
    'license-price',
    'school-settings.licensePrice',
    'route.schoolSettings.children.licensePrice',
    () => import('./price-lists/LicensePrice.vue'),
  ),
]
