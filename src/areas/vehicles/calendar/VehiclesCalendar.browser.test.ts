/*
 * Measures which parts of the vehicles' calendar redraw after a change. `open` renders a day from
 * mocked services and records component updates by row, starting once the page has settled. The
 * tests then change a lesson in the store or drag a reservation, and compare the recorded rows
 * with those that really changed.
 */
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { nextTick } from 'vue'
import { AppointmentEntity, TeacherEntity } from '@/entities'
import { AppointmentsApi } from '@/services/AppointmentsApi'
import { SchoolApi } from '@/services/SchoolApi'
import { VehiclesApi } from '@/services/VehiclesApi'
import { useAuthStore } from '@/stores/auth'
import { useVehiclesReservationStore } from './useVehiclesReservationStore'
import VehiclesCalendar from './VehiclesCalendar.vue'

const day = '2030-03-05'
const lesson = (id: number, primaryVehicleId: number, fields: object = {}) => ({
  id,
  type: 'PRACTICE' as const,
  status: 'ACCEPTED' as const,
  start: `${day} 10:00:00`,
  duration: 90,
  teacherId: 1,
  licenseId: 1,
  primaryVehicleId,
  ...fields,
})
/**
 * The cast lets one helper answer for services with different types of data.
 */
const answer = (data: unknown) => ({ status: 200, data, headers: {} }) as never

/** The day of five vehicles, and the rows in which something has been redrawn since, or what else was. */
async function open() {
  const vehicles = [1, 2, 3, 4, 5].map((id) => ({ id, make: 'Audi', licensesIds: [1], teachersIds: [1] }))
  const reservation = { id: 1, vehicleId: 5, teacherId: 1, from: `${day} 14:00:00`, to: `${day} 15:00:00` }
  vi.spyOn(SchoolApi, 'getSchoolData').mockResolvedValue(false)
  vi.spyOn(VehiclesApi, 'load').mockResolvedValue(answer(vehicles))
  vi.spyOn(VehiclesApi, 'getAllVehiclesReservations').mockResolvedValue(answer([reservation]))
  vi.spyOn(VehiclesApi, 'getAllVehiclesServices').mockResolvedValue(answer([]))
  vi.spyOn(AppointmentsApi, 'load').mockResolvedValue(answer([lesson(1, 1), lesson(2, 2), lesson(3, 3)]))
  useAuthStore().authUser = { id: 1, type: 'school-administrator' } as never
  TeacherEntity.create({ id: 1, vehiclesIds: [1, 2, 3, 4, 5] })
  // A set, so a row that is redrawn several times counts once.
  const redrawn = new Set<string>()
  const mixin = {
    updated(this: { $options: { __name?: string }; $el: Node }) {
      // A component's root can be a text or comment node, which has no `closest`; its parent
      // element is asked instead.
      const element = this.$el instanceof Element ? this.$el : this.$el.parentElement
      const row = element?.closest<HTMLElement>('[data-vehicle]')
      // Updates outside the rows are kept under the component's name, so that they fail the
      // comparison rather than go unnoticed.
      redrawn.add(row ? `Row ${row.dataset.vehicle}` : this.$options.__name!)
    },
  }
  const screen = await render(VehiclesCalendar, {
    props: { activeDate: day },
    global: { mixins: [mixin] },
  })
  // Waits for the three lessons and one more tick, then forgets the updates of loading, so that
  // only later ones are counted.
  await expect.poll(() => screen.container.querySelectorAll('[data-lesson]').length).toBe(3)
  await nextTick()
  redrawn.clear()
  return { screen, redrawn }
}

// A lesson that changes vehicles concerns the row it leaves and the row it enters. The lesson of 6
// March belongs to vehicle 1 as well, but the calendar shows 5 March, so nothing may redraw.
it.each([
  ['a lesson that others move', lesson(1, 1, { start: `${day} 12:00:00` }), ['Row 1']],
  ['one that gets another vehicle', lesson(1, 4), ['Row 1', 'Row 4']],
  ['one of another day', lesson(4, 1, { start: '2030-03-06 12:00:00' }), []],
])('%s redraws the rows on which it stands, and no other', async (_, changed, expected) => {
  const { redrawn } = await open()
  AppointmentEntity.insert(changed)
  await nextTick()
  expect([...redrawn].toSorted()).toEqual(expected)
})

it('a reservation on its way redraws nothing but itself', async () => {
  const { screen, redrawn } = await open()
  // The mode is switched on before the bar is looked up and measured.
  useVehiclesReservationStore().reservationMode = true
  await nextTick()
  const bar = screen.container.querySelector('[data-reservation]')!
  const { x, y } = bar.getBoundingClientRect()
  const mouse = (type: string, step: number) =>
    bar.dispatchEvent(
      new MouseEvent(type, { clientX: x + 20 + step, clientY: y + 5, buttons: 1, bubbles: true }),
    )
  // Pressing and the first 20 pixels get the drag going. What that redraws is cleared, as only the
  // movement itself is measured.
  mouse('mousedown', 0)
  mouse('mousemove', 20)
  await nextTick()
  redrawn.clear()
  // A hundred moves, from 20 to 119 pixels, with a tick after each: without it Vue would gather
  // them into one update.
  for (let step = 20; step < 120; step++) {
    mouse('mousemove', step)
    await nextTick()
  }
  // The reservation belongs to vehicle 5, so its row alone may follow the mouse.
  expect([...redrawn]).toEqual(['Row 5'])
  await screen.unmount()
})
