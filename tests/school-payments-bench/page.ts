/** Shows a month of payments and scrolls through it. */
import { createApp, h, type Component, type VNodeRef } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { VVirtualScroll } from 'vuetify/components'
import PaymentsTable from '@/areas/payments/income/PaymentsTable.vue'
import type { PaymentRecord } from '@/services/SchoolPaymentsApi'
import { UiTheme } from '@/theme'
import { lateFrames, time } from '../frames'

const payments = Array.from({ length: 4000 }, (_, index): PaymentRecord => ({
  id: index,
  amount: 50,
  status: 'succeeded',
  date: `2026-12-${String(1 + (index % 31)).padStart(2, '0')}`,
  time: `${String(index % 24).padStart(2, '0')}:00:00`,
  payload: { id: `pi_${index}`, grossAmount: 50, applicationFee: 1, netAmount: 49 },
  paymentMethod: 'card',
  cardBrand: 'visa',
  studentId: index,
  studentName: `Student ${index}`,
}))
const place = document.querySelector<HTMLElement>('#list')!

function table(component: Component = PaymentsTable) {
  const names = ['students.student.finances', 'payments.view']
  const router = createRouter({
    history: createMemoryHistory(),
    routes: names.map((name) => ({ path: `/${name}/:id`, name, component: {} })),
  })
  return createApp(component, component === PaymentsTable ? { payments } : {})
    .use(UiTheme)
    .use(router)
}

/** Milliseconds from the answer until the rows are on screen. */
async function draw() {
  const app = table()
  const ms = await time(() => app.mount(place))
  if (!place.querySelector('a')) throw new Error('Nothing was drawn')
  app.unmount()
  return ms
}

/** The least that can be scrolled when only the rows in sight are drawn. */
const names: Component = () =>
  h(
    VVirtualScroll,
    { items: payments, itemHeight: 44, renderless: true },
    {
      default: ({ item, itemRef }: { item: PaymentRecord; itemRef: VNodeRef }) =>
        h('p', { ref: itemRef, style: 'height: 44px' }, item.studentName ?? ''),
    },
  )

/** How many frames came late while the list moved by two rows in each. */
async function scroll(list: 'payments' | 'names') {
  const app = table(list === 'payments' ? PaymentsTable : names)
  app.mount(place)
  const late = await lateFrames(place, 88)
  app.unmount()
  return late
}

Object.assign(window, { bench: { draw, scroll } })
