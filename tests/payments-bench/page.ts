/** The unpaid students of a large school, and a choice among all of its students. */
import { createPinia } from 'pinia'
import { createApp, h, type App, type Component } from 'vue'
import UnpaidStudents from '@/areas/payments/unpaid/UnpaidStudents.vue'
import UserFilterField from '@/kit/form/UserFilterField.vue'
import { PricesApi } from '@/services/PricesApi'
import { ProductsApi } from '@/services/ProductsApi'
import { StudentsApi } from '@/services/StudentsApi'
import { UiTheme } from '@/theme'
import { painted, time } from '../frames'

const license = {
  id: 1,
  name: 'B',
  icon: 'B',
  basicAmountPayment: null,
  learningMaterialPayment: null,
  wasBasicAmountFullBilled: false,
  wasBasicAmountPartialBilled: false,
  wasLearningMaterialBilled: false,
}
const students = Array.from({ length: 4000 }, (_, index) => ({
  id: index + 1,
  fullName: `Mila Meyer ${index}`,
  createdAt: '01.02.2026',
  quorvia: true,
  balance: index % 90,
  priceListId: 1,
  priceListName: 'Standard',
  licenses: [license],
}))
const sent = JSON.stringify({ items: students, count: students.length })

const answer = <T>(data: T) => Promise.resolve({ status: 200, data, headers: {} })
Object.assign(StudentsApi, { unpaidStudents: () => answer(JSON.parse(sent) as unknown) })
Object.assign(ProductsApi, { oneTimeProducts: () => answer([]) })
Object.assign(PricesApi, { load: () => answer([]) })

const place = document.querySelector<HTMLElement>('#page')!

let app: App | undefined
function show(component: Component) {
  app?.unmount()
  app = createApp(component).use(createPinia()).use(UiTheme)
  app.mount(place)
}

/** Milliseconds from the answer to the drawn list. */
const draw = () =>
  time(async () => {
    show(UnpaidStudents)
    while (!place.querySelector('section')) await painted()
  })

/** Milliseconds for each key of a name. */
async function type() {
  const users = students.map(({ id, fullName }) => ({ id, fullName, active: true, deletedAt: null }))
  show({ render: () => h(UserFilterField, { users, label: 'Student', modelValue: null }) })
  const input = place.querySelector('input')!
  input.focus()
  place.querySelector('.v-field')!.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }))
  while (!document.querySelector('.v-overlay--active .v-list-item')) await painted()
  const keys: number[] = []
  for (const text of ['m', 'me', 'mey', 'meye', 'meyer', 'meyer ', 'meyer 1', 'meyer 12'])
    keys.push(
      await time(() => {
        input.value = text
        input.dispatchEvent(new Event('input', { bubbles: true }))
      }),
    )
  return keys
}

Object.assign(window, { bench: { draw, type } })
