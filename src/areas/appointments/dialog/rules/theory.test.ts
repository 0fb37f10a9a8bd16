import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { LessonType, License, StudentEntity, TheoryTopic } from '@/entities'
import { deleteAllEntities } from '@/entities/core'
import type { UserRecord } from '@/services/UserApi'
import { useAppointmentsStore, type AppointmentForm } from '@/stores/appointments'
import { useAuthStore } from '@/stores/auth'
import { changed, started } from '.'
import { theoryStudents } from './theory'
import { getSpecialTopicsGroups, theoryTopicGroups } from './theoryTopics'

const [exam, lesson, evening] = [1, 2, 3]
const [A, B, BE] = [11, 12, 13]
const [anna, ben, carl] = [21, 22, 23]

beforeEach(() => {
  setActivePinia(createPinia())
  deleteAllEntities()
  useAuthStore().$patch({ authUser: { id: 1, type: 'school-administrator' } as UserRecord })
  const type = { eventTypeId: 'THEORY', multiplier: null }
  LessonType.create([
    { ...type, id: exam, group: 'exam', defaultDuration: 45 },
    { ...type, id: lesson, group: 'lesson', defaultDuration: 90, multiplier: 1 },
    { ...type, id: evening, group: 'lesson', defaultDuration: 180 },
  ])
  License.create([
    { id: B, name: 'B', order: 2, forTheory: true, forTheoryExam: true },
    { id: A, name: 'A', order: 1, forTheory: true },
    { id: BE, name: 'BE', order: 3, forTheory: true },
  ])
  TheoryTopic.create([
    { id: 1, type: 'basic', orderIndex: '1.10', licensesIds: [A, B, BE] },
    { id: 2, type: 'basic', orderIndex: '1.2', licensesIds: [A, B, BE] },
    { id: 3, type: 'special', orderIndex: '3', licensesIds: [BE] },
  ] as never)
  const learning = { active: true, educationStatus: 'learning' }
  StudentEntity.create([
    { ...learning, id: anna, licensesIds: [B] },
    { ...learning, id: ben, licensesIds: [BE] },
    { id: carl, licensesIds: [B] },
  ])
})

function open(fields: Partial<AppointmentForm> = {}) {
  const store = useAppointmentsStore()
  store.showAppointmentModal({ type: 'THEORY', start: '2030-03-05 18:00:00', duration: 30, ...fields })
  return started(store.currentAppointment, store.initialAppointment!)
}
const fill = (form: AppointmentForm, changes: Partial<AppointmentForm>) =>
  Object.entries(changes).reduce(
    (next, [name, value]) => changed(next, name as 'notes', value as string, form),
    form,
  )

it('an exam and a lesson have nothing in common, two kinds of lesson everything', () => {
  const asExam = open()
  expect(asExam).toMatchObject({ lessonTypeId: exam, licenseId: B, duration: 45 })
  const asLesson = fill(asExam, { studentsIds: [anna], lessonTypeId: lesson })
  expect(asLesson).toMatchObject({ licenseId: null, studentsIds: [], duration: 90 })
  const filled = { teacherId: 7, theoryTopicId: 3, studentsIds: [ben], notes: 'Raum 2', roomSize: 9 }
  const form = fill(asLesson, filled)
  expect(form.allowedLicenses).toEqual([BE])
  expect(fill(form, { lessonTypeId: evening })).toMatchObject({ ...filled, duration: 90 })
  expect(fill(form, { lessonTypeId: exam })).toMatchObject({
    teacherId: null,
    theoryTopicId: null,
    studentsIds: [],
    notes: '',
    roomSize: null,
    allowedLicenses: [],
  })
})

it('instructors give lessons, as long as these are and until midnight at most', () => {
  useAuthStore().$patch({ authUser: { id: 7, type: 'teacher' } })
  expect(open({ duration: 240 })).toMatchObject({ teacherId: 7, lessonTypeId: lesson, duration: 90 })
  expect(open({ start: '2030-03-05 23:00:00' }).duration).toBe(60)
  expect(open({ id: 9, lessonTypeId: evening, duration: 50 })).toMatchObject({
    lessonTypeId: evening,
    duration: 50,
  })
})

it.each<[string, Partial<AppointmentForm>, number[]]>([
  ['a basic topic', { lessonTypeId: lesson, theoryTopicId: 1 }, [anna, ben]],
  ['a special topic', { lessonTypeId: lesson, theoryTopicId: 3 }, [ben]],
  ['a room with a free seat', { lessonTypeId: lesson, roomSize: 2, studentsIds: [ben] }, [anna]],
  ['a full room', { lessonTypeId: lesson, roomSize: 1, studentsIds: [ben] }, []],
  ['an exam', { licenseId: B }, [anna]],
])('%s can be joined by those who learn for it', (_, changes, expected) => {
  expect(theoryStudents(fill(open(), changes)).map(({ id }) => id)).toEqual(expected)
})

it('topics stand in their order, special ones by their licences', () => {
  const headers = theoryTopicGroups().map(({ topics }) => topics.map(({ id }) => id))
  expect(headers).toEqual([[2, 1], [3]])

  const topic = (id: number, ...licensesIds: number[]) => new TheoryTopic({ id, licensesIds })
  const groups = getSpecialTopicsGroups([
    topic(1, BE),
    topic(2, BE, B),
    topic(3, B, BE),
    topic(4, BE, B, A),
    topic(5, 99),
  ])
  expect(groups.map(({ topics }) => topics.map(({ id }) => id))).toEqual([[4], [2, 3], [1], [5]])
  expect(groups[1]!.header).toMatch(/ - B, BE$/)
})
