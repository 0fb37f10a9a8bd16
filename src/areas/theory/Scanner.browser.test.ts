/*
 * Plays a scan through from the camera to the page that follows, with a fake device and mocked
 * requests. Each case names what the camera sees, which request goes out, the query of the next
 * page and the message shown. Student 5 already belongs to the lesson and is confirmed, while the
 * others are subscribed to it first.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { config, render } from 'vitest-browser-vue'
import { createRouter, createWebHashHistory, RouterView, type Router } from 'vue-router'
import { AppointmentEntity, Snackbar } from '@/entities'
import { deleteAllEntities } from '@/entities/core'
import { t } from '@/locales/I18n'
import { ServiceError } from '@/services/answers'
import { AppointmentsApi } from '@/services/AppointmentsApi'
import Scanner from './Scanner.vue'

let router: Router
const component = { render: () => null }

beforeEach(() => {
  // The stored entities are global, so a lesson or a message from the case before would otherwise
  // still be there.
  deleteAllEntities()
  router = createRouter({
    history: createWebHashHistory(),
    routes: [
      { path: '/', component },
      { path: '/calendar', name: 'calendar', component },
      { path: '/scanner/:id', component: Scanner },
    ],
  })
  config.global.plugins.push(router)
  AppointmentEntity.create([{ id: 9, type: 'THEORY', studentsIds: [{ id: 5 }] }])
})
// The fake device hangs on the global object and would outlast the test.
afterEach(() => delete globalThis.quorviaTestDevice)

const lesson = { event_id: '9' }
const back = { ...lesson, return_to: 'calendar' }
const wrong = 'Something gone wrong'
const fails = (code: string) => Object.assign(new Error(), { code })

// "5 Main St" must not pass for student 5: the code has to be a number as a whole. Of the three
// errors, the first leads to the calendar and the second to the start page, both silently; only
// the third shows a message.
it.each<[seen: string | Error, sent: string, query: object, message?: string]>([
  ['5', 'confirm_presence 5', { ...back, updated_students: ['5', '6'] }, 'Code scanned successfully'],
  ['6', 'subscribe_to_theory 6', { ...back, updated_students: ['5', '6'] }, 'Code scanned successfully'],
  ['7', 'subscribe_to_theory 7', back, 'No seat left'],
  ['8', 'subscribe_to_theory 8', back, t('messages.no_internet_connection')],
  ['5 Main St', '', {}, wrong],
  ['', '', {}, wrong],
  [fails('OS-PLUG-BARC-0006'), '', lesson],
  [fails('OS-PLUG-BARC-0007'), '', {}],
  [fails('OS-PLUG-BARC-0001'), '', {}, wrong],
])('after %s, "%s" is sent', async (seen, expected, query, message) => {
  const scanBarcode = async () => {
    if (typeof seen !== 'string') throw seen
    return { ScanResult: seen, format: 0 }
  }
  globalThis.quorviaTestDevice = { platform: 'android', CapacitorBarcodeScanner: { scanBarcode } }
  const sent: string[] = []
  for (const name of ['confirm_presence', 'subscribe_to_theory'] as const)
    vi.spyOn(AppointmentsApi, name).mockImplementation(async (_, { studentsIds: [id] }) => {
      // Noted before the outcome is decided, so refused and failed requests count as sent as well.
      sent.push(`${name} ${id}`)
      // `false` stands for a request without an answer, and is reported as a missing connection.
      // The thrown error brings its own message instead.
      if (id === 8) return false
      if (id === 7) throw new ServiceError(422, { message: 'No seat left' })
      return { data: { id: 9, studentsIds: [{ id: 5 }, { id: 6 }] }, status: 200, headers: {} }
    })
  // Puts the start page before the scanner; the cases without an `event_id` end there.
  await router.push('/')
  await render(RouterView)
  await router.push('/scanner/9')
  await expect.poll(() => router.currentRoute.value.path).not.toContain('scanner')
  expect(router.currentRoute.value).toMatchObject({ path: 'event_id' in query ? '/calendar' : '/', query })
  // Comparing the whole list also proves that a silent case shows nothing and the others show one
  // message only.
  await expect.poll(() => Snackbar.all().map((one) => one.message)).toEqual(message ? [message] : [])
  expect(sent).toEqual(expected ? [expected] : [])
})
