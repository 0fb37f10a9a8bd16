import type { RouteRecordRaw } from 'vue-router'
import { accounts } from '@/areas/accounts/routes'
import { appointments } from '@/areas/appointments/routes'
import { calendar } from '@/areas/calendar/routes'
import { dashboard } from '@/areas/dashboard/routes'
import { education, studentEducation } from '@/areas/education/routes'
import { families } from '@/areas/families/routes'
import { messenger } from '@/areas/messenger/routes'
import { payments, paymentSettings, studentPayments } from '@/areas/payments/routes'
import { products, productSettings } from '@/areas/products/routes'
import { school } from '@/areas/school/routes'
import { settings } from '@/areas/settings/routes'
import { students } from '@/areas/students/routes'
import { support } from '@/areas/support/routes'
import { teachers } from '@/areas/teachers/routes'
import { theory } from '@/areas/theory/routes'
import { vehicles } from '@/areas/vehicles/routes'
import { page } from './page'

/**
 * Every address of the program. Each area says for its own: path, name, title, page, and who may open it. What a route
 * doesn't say it takes from the one that holds it.
 */
export const Routes: RouteRecordRaw[] = [
  ...accounts,
  ...appointments,
  ...calendar,
  ...dashboard,
  ...education,
  ...families,
  ...messenger,
  ...payments,
  ...products,
  ...school([...paymentSettings, ...productSettings]),
  ...settings,
  ...students([...studentEducation, ...studentPayments]),
  ...support,
  ...teachers,
  ...theory,
  ...vehicles,
  page('/:unknown(.*)*', '404', 'route.not_found', () => import('@/frame/NotFound.vue'), {
    access: 'open',
    layout: 'main-if-signed-in',
  }),
]
