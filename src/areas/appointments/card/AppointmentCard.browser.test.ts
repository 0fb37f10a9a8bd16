/*
 * Renders the card of one appointment for different users and routes and compares its whole text
 * and its icons. A row of the table gives the account type, the route, the fields of the
 * appointment, the text expected after the time, and the labels of the signs. The test goes to the
 * route, signs in, stores appointment 9 and reads the rendered card back. Licences, students,
 * topics and vehicles are created before each test, since the appointment refers to them by id.
 */
import { beforeEach, expect, it } from 'vitest'
import { config, render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { createMemoryHistory, createRouter } from 'vue-router'
import { AppointmentEntity, LessonType, License, StudentEntity, TheoryTopic, VehicleEntity } from '@/entities'
import { deleteAllEntities } from '@/entities/core'
import type { UserRecord } from '@/services/UserApi'
import { useAuthStore } from '@/stores/auth'
import AppointmentCard from './AppointmentCard.vue'

/**
 * The router needs a component for its routes, but the card is rendered by itself, so this one
 * draws nothing.
 */
const component = { render: () => null }
/**
 * Student names drop out on the agenda of a student, and for students on the dashboard too;
 * elsewhere is a page without such a rule.
 */
const router = createRouter({
  history: createMemoryHistory(),
  routes: ['dashboard', 'students.student.agenda', 'elsewhere'].map((name) => ({
    path: `/${name}`,
    name,
    component,
  })),
})

beforeEach(() => {
  deleteAllEntities()
  config.global.plugins.push(router)
  License.create([{ id: 1, name: 'B' }])
  LessonType.create([{ id: 1, name: 'lesson_type.normal', eventTypeId: 'PRACTICE' }])
  StudentEntity.create([{ id: 5, fullName: 'Mila Meyer' }])
  TheoryTopic.create([{ id: 3, title: 'Verkehrszeichen', type: 'basic', orderIndex: '4' }])
  VehicleEntity.create([7, 8].map((id) => ({ id, make: 'VW', model: `Golf ${id}` })))
})

type Fields = Partial<AppointmentEntity>
const lesson: Fields = { type: 'PRACTICE', studentsIds: [5], licenseId: 1, lessonTypeId: 1 }
const who = 'Jan Fischer B · Normal (Mila Meyer)'
const slot: Fields = { type: 'PLACEHOLDER', meetingPlace: 'Am Hafen' }
/**
 * A placeholder holds its students as requests, with an id and perhaps a licence, where a lesson
 * holds bare ids.
 */
const mine = { id: 5, licenseId: 1 }
/**
 * Lies in the past, so that the evaluation shows; the last row moves the same lesson to 2030 and
 * expects no sign.
 */
const driven: Fields = { ...lesson, start: '2026-01-13 10:00:00', status: 'ACCEPTED' }

// The 45 is the duration, and a number after it counts the participants: 45 2 means two requests.
// Student 6 has no record, so the name comes from studentName or is left out.
it.each<[user: string, route: string, Fields, text: string, signs: string[]]>([
  ['school-administrator', 'dashboard', lesson, `${who} 45`, []],
  ['teacher', 'dashboard', lesson, 'B · Normal (Mila Meyer) 45', []],
  ['school-administrator', 'students.student.agenda', lesson, 'Jan Fischer B · Normal 45', []],
  [
    'teacher',
    'dashboard',
    { ...lesson, studentsIds: [6], studentName: 'Ida Klein' },
    'B · Normal (Ida Klein) 45',
    [],
  ],
  ['student', 'dashboard', lesson, 'Jan Fischer B · Normal 45', []],
  ['student', 'elsewhere', { ...lesson, status: 'REQUESTED' }, `${who} 45`, ['Requested']],
  ['student', 'elsewhere', { ...lesson, status: 'MISSED' }, `${who} 45`, []],
  ['teacher', 'elsewhere', { type: 'PRACTICE', status: 'MISSED' }, '45', ['Missed']],
  ['teacher', 'elsewhere', { type: 'PRACTICE', secondaryVehicleId: 8 }, '45', []],
  [
    'teacher',
    'elsewhere',
    { type: 'PRACTICE', primaryVehicleId: 7, notes: 'Licht' },
    'VW Golf 7 Notes: Licht 45',
    [],
  ],
  ['teacher', 'elsewhere', { type: 'OFFTIME' }, '45 0', ['Participants']],
  [
    'teacher',
    'elsewhere',
    { ...slot, studentsIds: [mine] },
    'B - Mila Meyer Am Hafen 45 1',
    ['Participants'],
  ],
  [
    'teacher',
    'students.student.agenda',
    { ...slot, studentsIds: [mine] },
    'B Am Hafen 45 1',
    ['Participants'],
  ],
  ['teacher', 'elsewhere', { ...slot, studentsIds: [mine, { id: 6 }] }, 'Am Hafen 45 2', ['Participants']],
  ['teacher', 'elsewhere', { ...slot, studentsIds: [{ id: 6 }] }, 'Am Hafen 45 1', ['Participants']],
  ['student', 'elsewhere', { ...slot, studentsIds: [{ id: 6 }, mine] }, 'Jan Fischer B Am Hafen 45', []],
  [
    'student',
    'elsewhere',
    { type: 'THEORY', theoryTopicId: 3 },
    'Jan Fischer Topic 4. Verkehrszeichen 45',
    [],
  ],
  [
    'student',
    'elsewhere',
    { type: 'SPECIAL', specialType: 'OFFICE', specialName: 'Kasse' },
    'Jan Fischer Office, Kasse 45',
    [],
  ],
  [
    'teacher',
    'students.student.agenda',
    { ...driven, evaluation: { id: 1 } },
    'B · Normal 45',
    ['This is only a draft!'],
  ],
  [
    'teacher',
    'students.student.agenda',
    { ...driven, evaluation: { id: 1, isPublished: true } },
    'B · Normal 45',
    ['Already evaluated'],
  ],
  [
    'teacher',
    'students.student.agenda',
    { ...driven, start: '2030-01-13 10:00:00', evaluation: { id: 1 } },
    'B · Normal 45',
    [],
  ],
])('%s on %s reads of %j: %s', async (type, route, fields, text, signs) => {
  await router.push({ name: route })
  useAuthStore().$patch({ authUser: { id: 5, type } as unknown as UserRecord })
  AppointmentEntity.insert({
    id: 9,
    start: '2030-03-05 10:00:00',
    duration: 45,
    teacherName: 'Jan Fischer',
    ...fields,
  })
  const { container } = await render(AppointmentCard, { props: { appointment: AppointmentEntity.find(9)! } })
  // The text begins with date and time. 10:00 plus 45 minutes ends at 10:45, and the cut at the
  // space after it leaves what the row expects.
  const [when, ...rest] = container.innerText
    .replace(/\s+/g, ' ')
    .trim()
    .split(/(?<=10:45) /)
  expect(when).toMatch(/^\d\d\.\d\d\.\d{4} · 10:00 — 10:45$/)
  expect(rest.join()).toBe(text)
  const names = page
    .getByRole('img')
    .elements()
    .map((sign) => sign.getAttribute('aria-label'))
  // The sign for minutes is there in each case, so the rows leave it out.
  expect(names).toEqual(['minutes', ...signs])
})
