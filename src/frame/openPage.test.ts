import { expect, it, vi } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { openPage } from './openPage'
import { pushAction } from './pushAction'

const component = {}
async function start(path: string) {
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [
      { path: '/dashboard', name: 'dashboard', component },
      { path: '/appointment/:id', name: 'calendar.appointment', component },
      { path: '/ticket/:ticket', name: 'support.ticket.view', component },
      { path: '/student/:id', name: 'students.student.finances', component },
    ],
  })
  await router.push('/dashboard')
  await router.push(path)
  const moves = [vi.spyOn(router, 'push'), vi.spyOn(router, 'replace')] as const
  return {
    router,
    /** Which way was taken, and where it led. */
    async seen() {
      const [pushed, replaced] = moves.map(({ mock }) => mock.results[0]?.value as Promise<unknown>)
      await (pushed ?? replaced)
      return [pushed ? 'push' : replaced ? 'replace' : 'stay', router.currentRoute.value.fullPath]
    },
  }
}

const appointment = { name: 'calendar.appointment', params: { id: 7 } }
const student = { name: 'students.student.finances', params: { id: 7 } }

it.each([
  ['an appointment', '/dashboard', appointment, ['push', '/appointment/7']],
  ['the appointment that is shown', '/appointment/7', appointment, ['stay', '/appointment/7']],
  ['an appointment after another', '/appointment/8', appointment, ['replace', '/appointment/7']],
  ['a student after another', '/student/8', student, ['push', '/student/7']],
])('the bell opens %s', async (_, path, target, expected) => {
  const { router, seen } = await start(path)
  openPage(router, target, { isFromBell: true })
  expect(await seen()).toEqual(expected)
})

it.each([
  ['viewEvent', '7', ['push', '/appointment/7'], 0],
  ['ShowSupportTicket', '7', ['push', '/ticket/7'], 0],
  ['GoTo', 'dashboard?a=1&b=2', ['push', '/dashboard?a=1&b=2'], 0],
  ['GoTo', 'nowhere', ['stay', '/appointment/8'], 1],
  ['OpenStudentPayments', undefined, ['stay', '/appointment/8'], 1],
  ['showsupportticket', '7', ['stay', '/appointment/8'], 1],
])('a tapped message %s with %s', async (action, arg, expected, lines) => {
  const log = vi.spyOn(console, 'log').mockReset().mockReturnValue()
  const { router, seen } = await start('/appointment/8')
  const target = pushAction(action, arg)
  if (target) openPage(router, target)
  expect(await seen()).toEqual(expected)
  expect(log).toHaveBeenCalledTimes(lines)
})
