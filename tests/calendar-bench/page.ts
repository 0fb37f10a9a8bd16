/** Draws a week of lessons in the program's own grid and in a well-known calendar component, and changes one lesson in each. */
import { Calendar } from '@fullcalendar/core'
import interaction from '@fullcalendar/interaction'
import timeGrid from '@fullcalendar/timegrid'
import { createPinia } from 'pinia'
import { createApp } from 'vue'
import CalendarGrid from '@/areas/calendar/grid/CalendarGrid.vue'
import {
  AppointmentEntity,
  EventType,
  LessonType,
  License,
  StudentEntity,
  TeacherEntity,
  VehicleEntity,
} from '@/entities'
import { useAuthStore } from '@/stores/auth'
import { useCalendarStore } from '@/stores/calendar'
import { useTeachersStore } from '@/stores/teachers'
import { UiTheme } from '@/theme'
import { painted } from '../frames'

const pad = (count: number) => String(count).padStart(2, '0')
const ids = (count: number) => Array.from({ length: count }, (_, index) => index + 1)

const lessons = (count: number) =>
  ids(count).map((id) => ({
    id,
    start: `2026-12-${pad(14 + (id % 7))} ${pad(7 + ((id * 7) % 12))}:${pad((id % 4) * 15)}:00`,
    end: `2026-12-${pad(14 + (id % 7))} ${pad(8 + ((id * 7) % 12))}:${pad((id % 4) * 15)}:00`,
  }))

/** No frame passes before it: what a calendar has prepared when it is made belongs to its drawing. */
async function time(work: () => unknown) {
  const start = performance.now()
  work()
  await painted()
  return performance.now() - start
}

async function idle() {
  let sum = 0
  for (let i = 0; i < 10; i++) sum += await time(() => {})
  return sum / 10
}

const place = document.querySelector<HTMLElement>('#calendar')!

async function drawOwn(count: number) {
  localStorage.clear()
  const app = createApp(CalendarGrid).use(createPinia()).use(UiTheme)
  useAuthStore().authUser = { id: 1, type: 'school-administrator' } as never
  useCalendarStore().setCalendarDate({ activeDate: '2026-12-16' })
  useTeachersStore().set(ids(60))
  EventType.create([{ id: 'PRACTICE', bodyColor: '#8FCBBB', fontColor: '#000000' }])
  License.create([{ id: 1, name: 'B' }])
  LessonType.create([{ id: 1, name: 'lesson_type.normal', bodyColor: '#BFE3D9', fontColor: '#0C3B33' }])
  TeacherEntity.create(ids(60).map((id) => ({ id, fullName: `Teacher ${id}`, color: '#00838F' })))
  VehicleEntity.create(ids(60).map((id) => ({ id, make: 'Audi', model: 'A3', color: '#1565C0' })))
  StudentEntity.create(ids(4000).map((id) => ({ id, fullName: `Student ${id}` })))
  AppointmentEntity.create(
    lessons(count).map(({ id, start }) => ({
      id,
      start,
      duration: 60,
      type: 'PRACTICE',
      status: 'ACCEPTED',
      teacherId: 1 + (id % 60),
      studentsIds: [id],
      lessonTypeId: 1,
      licenseId: 1,
      primaryVehicleId: 1 + (id % 60),
      meetingPlace: 'Hafenstraße 12',
    })),
  )
  await painted()
  const draw = await time(() => app.mount(place))
  const change = await time(() => AppointmentEntity.update(7, { start: '2026-12-14 12:30:00' }))
  const boxes = place.querySelectorAll('.appointment').length
  app.unmount()
  return { draw, change, boxes }
}

async function drawOther(count: number) {
  const events = lessons(count).map(({ id, start, end }) => ({
    id: String(id),
    title: `Lesson ${id}`,
    start,
    end,
  }))
  const element = place.appendChild(document.createElement('div'))
  element.style.width = '100%'
  const calendar = new Calendar(element, {
    plugins: [timeGrid, interaction],
    initialView: 'timeGridWeek',
    initialDate: '2026-12-16',
    firstDay: 1,
    editable: true,
    events,
  })
  const draw = await time(() => calendar.render())
  const change = await time(() => calendar.getEventById('7')!.setStart('2026-12-14T12:30:00'))
  const boxes = element.querySelectorAll('.fc-timegrid-event').length
  calendar.destroy()
  element.remove()
  return { draw, change, boxes }
}

Object.assign(window, { bench: { idle, drawOwn, drawOther } })
