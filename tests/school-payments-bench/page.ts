/** Shows a month of payments and scrolls through it. */
import { createApp } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import PaymentsTable from '@/areas/payments/income/PaymentsTable.vue'
import { deleteAllEntities } from '@/entities/core'
import type { PaymentRecord } from '@/services/SchoolPaymentsApi'
import { UiTheme } from '@/theme'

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
const frame = () => new Promise<number>(requestAnimationFrame)

function table() {
  const names = ['students.student.finances', 'payments.view']
  const router = createRouter({
    history: createMemoryHistory(),
    routes: names.map((name) => ({ path: `/${name}/:id`, name, component: {} })),
  })
  return createApp(PaymentsTable, { payments }).use(UiTheme).use(router)
}

/** Milliseconds from the answer until the rows are on screen. */
async function draw() {
  deleteAllEntities()
  await frame()
  const start = performance.now()
  const app = table()
  app.mount(place)
  await frame()
  await new Promise((resolve) => setTimeout(resolve))
  const time = performance.now() - start
  if (!place.querySelector('a')) throw new Error('Nothing was drawn')
  app.unmount()
  return time
}

/** How many frames came late while the list moved by two rows in each; or a list of names alone, the least to be moved. */
async function scroll(list: 'payments' | 'names') {
  const app = table()
  if (list === 'payments') app.mount(place)
  else
    place.innerHTML = payments.map(({ studentName }) => `<p style="height: 44px">${studentName}</p>`).join('')
  for (let index = 0; index < 10; index++) await frame()
  let [late, last] = [0, await frame()]
  for (let index = 0; index < 200; index++) {
    place.scrollTop += 88
    const now = await frame()
    // A screen shows sixty frames a second.
    if (now - last > 25) late++
    last = now
  }
  if (list === 'payments') app.unmount()
  place.replaceChildren()
  return late
}

Object.assign(window, { bench: { draw, scroll } })
