/*
 * Mounts the calendar grid in a real browser and checks what it redraws, whether names fit into
 * narrow boxes, and how a drag starts, is sent or is given up. `grid` fills the stores and
 * entities first, renders, and from then on collects in `redrawn` the components that updated and
 * the boxes whose DOM changed. `pull` begins a drag with mouse events and returns a function that
 * goes on with it or, given 'mouseup', ends it. Whether a drag is on is read from the grid store,
 * not from the DOM.
 */
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { h, nextTick } from 'vue'
import { AppointmentEntity, EventType, StudentEntity, TeacherEntity } from '@/entities'
import { AppointmentsApi } from '@/services/AppointmentsApi'
import { useAuthStore } from '@/stores/auth'
import { useCalendarStore } from '@/stores/calendar'
import { useTeachersStore } from '@/stores/teachers'
import CalendarGrid from './CalendarGrid.vue'
import { previewId, useGridStore } from '../useGridStore'

const offtime = (id: number, start: string, teacherId = 1) => ({
  id,
  type: 'OFFTIME' as const,
  start,
  duration: 60,
  teacherId,
})

/** The grid of a week with three instructors, and the columns and boxes that it has redrawn since. */
async function grid(width = '100%') {
  // The stores and entities are filled before the first render, so that this does not count as
  // redrawing. The cast lets a user pass who has just the two fields needed here.
  useAuthStore().authUser = { id: 1, type: 'school-administrator' } as never
  useCalendarStore().setCalendarDate({ activeDate: '2030-03-05' })
  useTeachersStore().set([1, 2, 3])
  TeacherEntity.create([1, 2, 3].map((id) => ({ id, fullName: `Teacher ${id}` })))
  EventType.create([{ id: 'OFFTIME' }])
  // Three of these four get a box: the third belongs to instructor 4, who is not among the chosen
  // 1, 2 and 3. The fourth lies on the next day of the same week.
  AppointmentEntity.create([
    offtime(1, '2030-03-05 08:00:00'),
    offtime(2, '2030-03-05 10:00:00', 2),
    offtime(3, '2030-03-05 12:00:00', 4),
    offtime(4, '2030-03-06 08:00:00'),
  ])
  const redrawn: string[] = []
  const mixin = {
    // Vue calls this after a component has rendered again, not when it is first mounted.
    updated(this: { $options: { __name?: string } }) {
      redrawn.push(this.$options.__name ?? '')
    },
  }
  const screen = await render(
    { render: () => h('div', { style: `display: flex; height: 600px; width: ${width}` }, [h(CalendarGrid)]) },
    {
      global: { mixins: [mixin] },
    },
  )
  // It reports in a microtask after the DOM has changed, so tests await a tick before they read
  // `redrawn`.
  const observer = new MutationObserver((changes) => {
    // A change inside a box counts for that box; one outside of all boxes gives null and is passed
    // over. The set lets a box count once per batch, however many of its nodes changed.
    const boxes = changes.map(({ target }) => (target as Element).closest<HTMLElement>('[data-appointment]'))
    for (const box of new Set(boxes)) if (box) redrawn.push(`Appointment ${box.dataset.appointment}`)
  })
  observer.observe(screen.container, { subtree: true, attributes: true, childList: true })
  return { screen, redrawn }
}

// The expected names are in sorted order. A new box is a change to its parent, not to a box, so
// the third row names the column component alone.
it.each([
  ['a changed appointment', offtime(1, '2030-03-05 09:00:00'), ['Appointment 1', 'RegularEventsBox']],
  ['one of an instructor who is not shown', offtime(3, '2030-03-05 09:00:00', 4), []],
  ['a new one', offtime(5, '2030-03-06 12:00:00'), ['RegularEventsBox']],
])('%s redraws nothing but its day and itself', async (_, changed, expected) => {
  const { screen, redrawn } = await grid()
  // Emptied in place, because the mixin and the observer hold on to this very array.
  redrawn.splice(0)
  AppointmentEntity.insert(changed)
  await nextTick()
  expect(redrawn.toSorted()).toEqual(expected)
  expect(screen.container.querySelectorAll('.appointment').length).toBe(changed.id === 5 ? 4 : 3)
})

it.each(['1100px', '900px', '400px'])(
  'in a week %s wide, each student of five lessons side by side can be read whole',
  async (width) => {
    const { screen } = await grid(width)
    StudentEntity.create([{ id: 1, fullName: 'Mia Neumann' }])
    EventType.insert({ id: 'PRACTICE' })
    // All five start at 08:00 and last 90 minutes, so they overlap and each gets a fifth of its
    // column.
    const lesson = { ...offtime(1, '2030-03-05 08:00:00'), type: 'PRACTICE' as const, studentsIds: [1] }
    AppointmentEntity.create([1, 2, 3, 4, 5].map((id) => ({ ...lesson, id, duration: 90 })))
    await nextTick()
    const texts = [...screen.container.querySelectorAll('.event-lines')]
    // Measures the name alone, by a range over its characters, since the text node may go on with
    // further lines. A hidden name has no height and fails; one pixel of tolerance absorbs
    // fractions.
    const isWhole = (text: Element) => {
      const node = [...text.childNodes].find(({ textContent }) => textContent?.startsWith('Mia Neumann'))!
      const name = new Range()
      name.setStart(node, 0)
      name.setEnd(node, 'Mia Neumann'.length)
      const [inner, outer] = [name.getBoundingClientRect(), text.getBoundingClientRect()]
      return inner.height > 0 && inner.right < outer.right + 1 && inner.bottom < outer.bottom + 1
    }
    texts[0]!.scrollIntoView()
    await expect.poll(() => texts.map(isWhole)).toEqual([true, true, true, true, true])
  },
)

/** Presses a box and pulls it down. */
function pull(box: Element) {
  const { x, y } = box.getBoundingClientRect()
  const mouse = (type: string, clientX: number, clientY: number) =>
    box.dispatchEvent(new MouseEvent(type, { clientX, clientY, buttons: 1, bubbles: true }))
  // Pressed 5 px inside the top left corner, then moved 25 px down with the button held.
  mouse('mousedown', x + 5, y + 5)
  mouse('mousemove', x + 5, y + 30)
  // Steps count from where the pull ended: `follow(60)` puts the mouse 90 px below the top of the
  // box as it was when pressed.
  return (step: number, type = 'mousemove') => mouse(type, x + 5, y + 30 + step)
}

it('the box of what is being created cannot be taken hold of', async () => {
  const { screen } = await grid()
  // The preview has an id of its own in place of a number, hence the cast.
  AppointmentEntity.insert({ ...offtime(0, '2030-03-06 12:00:00'), id: previewId as never })
  await nextTick()
  const follow = pull(screen.container.querySelector(`[data-appointment="${previewId}"]`)!)
  await nextTick()
  // Neither a ghost nor a shadow may appear after the same pull that drags other boxes.
  expect(screen.container.querySelectorAll('.dragged-event, .shadow-event')).toHaveLength(0)
  follow(0, 'mouseup')
})

it.each([
  ['ACCEPTED', true],
  ['REQUESTED', false],
  ['MISSED', false],
  ['MISSED_PARTIALLY_REFUNDED', false],
  ['MISSED_REFUNDED', false],
  ['JOKER_REFUNDED', false],
] as const)('a lesson that is %s can be dragged: %j', async (status, isMovable) => {
  const { screen } = await grid()
  // The rows differ in the status alone, so that is what decides between them.
  AppointmentEntity.update(1, { status })
  await nextTick()
  const follow = pull(screen.container.querySelector('[data-appointment="1"]')!)
  // Read without awaiting a tick: the mouse handlers must set the flag at once.
  expect(useGridStore().draggedEvent).toBe(isMovable)
  follow(0, 'mouseup')
})

it.each([
  ['over another time', '.calendar-grid', '', 1],
  ['beside the calendar', 'body', '', 0],
  ['after the Escape key', '.calendar-grid', 'Escape', 0],
])('an appointment that is let go %s', async (_, place, key, moves) => {
  // The reset drops calls counted in earlier rows. False stands for no answer, upon which the move
  // reads no data from it.
  const send = vi.spyOn(AppointmentsApi, 'drag_n_drop').mockReset().mockResolvedValue(false)
  const { screen } = await grid()
  const follow = pull(screen.container.querySelector('[data-appointment="1"]')!)
  follow(60)
  // In the first two rows the key is empty, so that the same steps run with a key press that
  // should not matter.
  window.dispatchEvent(new KeyboardEvent('keydown', { key }))
  // After Escape the mouse moves on with its button down, which must not take up the drag again.
  follow(90)
  // The Escape row lets go over the grid just like the first one, so the key alone explains why
  // nothing is sent.
  document.querySelector(place)!.dispatchEvent(new MouseEvent('mouseup', { bubbles: true }))
  expect(useGridStore().draggedEvent).toBe(false)
  expect(send).toHaveBeenCalledTimes(moves)
})

it('the columns that an administrator gave the instructors leave the calendar of a teacher full', async () => {
  useCalendarStore().toggleSeparateTeachers(true)
  const { screen } = await grid()
  // Three instructors on each of seven days make 21 plates.
  expect(screen.container.querySelectorAll('.plates > span')).toHaveLength(3 * 7)
  useTeachersStore().set([2])
  useAuthStore().authUser = { id: 1, type: 'teacher' } as never
  await nextTick()
  expect(screen.container.querySelectorAll('.plates, .appointment')).toHaveLength(2)
  // Turned back off so that the setting does not carry over into other tests.
  useCalendarStore().toggleSeparateTeachers(false)
})

it('a calendar that is left in the middle of a drag comes back as usual', async () => {
  const { screen } = await grid()
  pull(screen.container.querySelector('[data-appointment="1"]')!)
  expect(useGridStore().draggedEvent).toBe(true)
  // No 'mouseup' comes before this, so the unmounting itself has to end the drag; otherwise the
  // flag in the store would outlive the grid.
  await screen.unmount()
  expect(useGridStore().draggedEvent).toBe(false)
})

it('dragging redraws the ghost alone', async () => {
  const { screen, redrawn } = await grid()
  const follow = pull(screen.container.querySelector('[data-appointment="1"]')!)
  await nextTick()
  // Forgets what the start of the drag drew; only the steps that follow count.
  redrawn.splice(0)
  for (let step = 1; step <= 100; step++) {
    follow(step)
    // Vue gathers changes within a tick, so without this wait a hundred steps would pass for a
    // single redraw.
    await nextTick()
  }
  // The ghost holds a box with the same appointment id, as the next check shows, so its changes
  // are listed under 'Appointment 1'.
  expect(new Set(redrawn)).toEqual(new Set(['DraggedEvent', 'Appointment 1']))
  expect(screen.container.querySelectorAll('.dragged-event [data-appointment="1"]')).toHaveLength(1)
  // A hundred steps of one pixel may leave fewer than ten entries, so most steps must not touch
  // the DOM.
  expect(redrawn.length).toBeLessThan(10)
  follow(100, 'mouseup')
})

it('what is dragged stays under the mouse while the wheel turns', async () => {
  const { screen } = await grid()
  const pane = screen.container.querySelector('.calendar-grid')!
  pane.scrollTop = 0
  const follow = pull(screen.container.querySelector('[data-appointment="1"]')!)
  await nextTick()
  const ghost = screen.container.querySelector('.dragged-event .appointment')!
  const before = ghost.getBoundingClientRect().top
  pane.scrollTop = 120
  // Polled because the browser reports scrolling later than it happens. The content has moved up
  // by 120 px, and the ghost must make up for exactly that.
  await expect.poll(() => ghost.getBoundingClientRect().top).toBe(before)
  follow(0, 'mouseup')
})
