import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it } from 'vitest'
import {
  AppointmentEntity,
  EventType,
  LessonType,
  License,
  PriceCategoryLessonTypeStatus,
  StudentEntity,
  TeacherEntity,
  VehicleEntity,
} from '@/entities'
import { deleteAllEntities } from '@/entities/core'
import { useAppointmentsStore, type AppointmentForm } from '@/stores/appointments'
import { useAuthStore } from '@/stores/auth'
import type { UserRecord } from '@/services/UserApi'
import { changed, followed, started } from '.'
import { plannedDuration } from './duration'
import { practiceLessonTypeOptions, practiceStudents } from './practice'

const [B, BE, A] = [1, 2, 3]
const [normal, overland, exam] = [11, 12, 13]
const [anna, ben, carl, dora] = [21, 22, 23, 24]
const [fischer, schulz] = [31, 32]
const [golf, yamaha] = [41, 42]

beforeEach(() => {
  setActivePinia(createPinia())
  deleteAllEntities()
  signIn('school-administrator')
  License.create([B, BE, A].map((id) => ({ id, name: id === B ? 'B197' : '', forPractice: true })))
  LessonType.create(
    [
      { id: normal, name: 'lesson_type.normal', group: 'normal', order: 1, useTeacherDefaultDuration: true },
      { id: overland, name: 'lesson_type.overland', group: 'special', order: 2, forLicenses: [B] },
      { id: exam, name: 'lesson_type.exam', group: 'exam', order: 3 },
    ].map((type) => ({ ...type, eventTypeId: 'PRACTICE', payable: 'payable' })),
  )
  TeacherEntity.create([
    { id: fischer, lessonDuration: 45, licensesIds: [B, BE], active: true },
    { id: schulz, lessonDuration: 60, licensesIds: [B], active: true },
  ])
  const learning = { active: true, educationStatus: 'learning', teachersIds: [fischer, schulz] }
  StudentEntity.create([
    { ...learning, id: anna, licensesIds: [B] },
    { ...learning, id: ben, licensesIds: [B, BE] },
    { ...learning, id: carl, licensesIds: [B], educationStatus: 'finished' },
    { ...learning, id: dora, licensesIds: [B], deletedAt: '2026-12-01 10:00:00' },
  ])
  VehicleEntity.create([
    { id: golf, licensesIds: [B] },
    { id: yamaha, licensesIds: [A] },
  ])
})

const signIn = (type: string, id = 1) =>
  useAuthStore().$patch({ authUser: { id, type } as unknown as UserRecord })

/** A form as its dialog opens it. */
function open(fields: Partial<AppointmentForm>) {
  const store = useAppointmentsStore()
  const appointment = { start: '2026-12-29 10:00:00', duration: 30, ...fields }
  if (fields.id) AppointmentEntity.insert(appointment as { id: number })
  store.showAppointmentModal(AppointmentEntity.find(fields.id) ?? appointment)
  return started(store.currentAppointment, store.initialAppointment!)
}

/** The form after its user has changed one field after another. */
const fill = (form: AppointmentForm, changes: Partial<AppointmentForm>) =>
  Object.entries(changes).reduce(
    (next, [name, value]) =>
      changed(next, name as 'notes', value as string, useAppointmentsStore().initialAppointment!),
    form,
  )

const stored = {
  id: 100,
  type: 'PRACTICE',
  teacherId: fischer,
  studentsIds: [ben],
  licenseId: B,
  lessonTypeId: overland,
  isManualLesson: true,
  primaryVehicleId: golf,
  secondaryVehicleId: yamaha,
} as const satisfies Partial<AppointmentForm>

describe('how long a driving lesson is', () => {
  const teacher = { lessonDuration: 45 }
  const byTeacher = { useTeacherDefaultDuration: true, multiplier: 1, licenseDuration: [] }
  const own = {
    ...byTeacher,
    useTeacherDefaultDuration: false,
    licenseDuration: [{ licenseId: B, duration: 60 }],
  }

  it.each([
    ['the drawn slot without an instructor', { opened: 30 }, 30],
    ['two lessons at least', { opened: 30, teacher }, 90],
    ['one, where it is settled', { opened: 30, teacher, fewestLessons: 1 }, 45],
    ['whole lessons', { opened: 100, teacher }, 135],
    ['five lessons at most', { opened: 400, teacher }, 225],
    ['the slot with an instructor without length', { opened: 50, teacher: { lessonDuration: null } }, 50],
    ['the slot until there is a licence', { opened: 90, teacher, lessonType: own }, 90],
    ['the length for the licence', { opened: 90, teacher, lessonType: own, licenseId: B }, 60],
    ['its multiple', { opened: 90, teacher, lessonType: { ...own, multiplier: 2 }, licenseId: B }, 120],
    ['the slot where the licence has none', { opened: 90, teacher, lessonType: own, licenseId: A }, 90],
    [
      'its single where no multiple is said',
      { opened: 90, teacher, lessonType: { ...own, multiplier: null }, licenseId: B },
      60,
    ],
    ['never shorter by the instructor', { opened: 90, teacher, lessonType: byTeacher, licenseId: B }, 90],
    [
      'longer by the instructor',
      { opened: 90, teacher, lessonType: { ...byTeacher, multiplier: 3 }, licenseId: B },
      135,
    ],
    ['what is left until midnight', { opened: 90, teacher, start: '2026-12-29 23:00:00' }, 60],
  ])('is %s', (_, plan, minutes) => {
    expect(plannedDuration({ start: '2026-12-29 10:00:00', fewestLessons: 2, ...plan })).toBe(minutes)
  })

  it('stays the same however often licence and kind are changed, in whatever order', () => {
    const form = fill(open({ type: 'PRACTICE' }), { teacherId: fischer, studentsIds: [ben] })
    const there = fill(fill(form, { licenseId: BE }), { licenseId: B, lessonTypeId: overland })
    const back = fill(fill(there, { lessonTypeId: normal }), { lessonTypeId: overland })
    expect([form, there, back].map(({ duration }) => duration)).toEqual([90, 90, 90])
  })

  it('is cut at midnight when it is typed', () => {
    expect(fill(open({ type: 'OFFTIME' }), { duration: 2000 }).duration).toBe(840)
  })

  it.each<[string, Partial<AppointmentForm>]>([
    ['typed', { duration: 45, studentsIds: [anna], licenseId: B, lessonTypeId: overland }],
    ['typed for another type', { type: 'OFFTIME', duration: 45, notes: 'Pause' }],
  ])('stays as it was %s', (_, changes) => {
    const form = fill(open({ type: 'PRACTICE', teacherId: schulz }), changes)
    expect(fill(form, { type: 'PRACTICE', teacherId: fischer }).duration).toBe(45)
  })

  it('stays as it was agreed when a stored lesson gets another instructor', () => {
    const changes = { teacherId: schulz, licenseId: BE, lessonTypeId: normal }
    expect(fill(open({ ...stored, duration: 50 }), changes).duration).toBe(50)
  })
})

describe('a driving lesson', () => {
  it('takes the only licence, and the first kind of lesson that can be booked', () => {
    const form = fill(open({ type: 'PRACTICE' }), { teacherId: fischer, studentsIds: [anna] })
    expect(form).toMatchObject({ licenseId: B, lessonTypeId: normal })
    expect(fill(form, { studentsIds: [ben] })).toMatchObject({ licenseId: null, lessonTypeId: normal })
  })

  it.each([
    [
      'another instructor',
      { teacherId: schulz },
      {
        studentsIds: [ben],
        licenseId: B,
        lessonTypeId: overland,
        isManualLesson: false,
        primaryVehicleId: null,
        secondaryVehicleId: null,
      },
    ],
    [
      'a licence that the vehicle is for',
      { licenseId: B },
      { lessonTypeId: normal, isManualLesson: true, primaryVehicleId: golf, secondaryVehicleId: yamaha },
    ],
    [
      'another licence',
      { licenseId: BE },
      { lessonTypeId: normal, isManualLesson: false, primaryVehicleId: null, secondaryVehicleId: null },
    ],
    ['no vehicle', { primaryVehicleId: null }, { lessonTypeId: overland, secondaryVehicleId: null }],
  ])('that is stored, with %s', (_, change, expected) => {
    expect(fill(open(stored), change)).toMatchObject(expected)
  })

  it('loses its student with its instructor while it is new', () => {
    const form = fill(open({ type: 'PRACTICE' }), { teacherId: fischer, studentsIds: [anna] })
    expect(fill(form, { teacherId: schulz }).studentsIds).toEqual([])
  })

  it('offers those who are learning, and keeps who was booked', () => {
    const ids = (form: AppointmentForm) => practiceStudents(form).map(({ id }) => id)
    expect(ids(fill(open({ type: 'PRACTICE' }), { teacherId: fischer }))).toEqual([anna, ben])
    expect(ids(open(stored))).toEqual([anna, ben, carl, dora])
  })

  it('asks for a price only of those who pay online', () => {
    StudentEntity.update(ben, { quorvia: true, priceCategoryId: 5 })
    const status = { priceCategoryId: 5, licenseId: B }
    PriceCategoryLessonTypeStatus.create([{ ...status, lessonTypeId: exam }])
    const barred = (of: AppointmentForm) =>
      practiceLessonTypeOptions(of).flatMap(({ id, disabled }) => (disabled ? [id] : []))
    const withoutLicense = fill(open({ type: 'PRACTICE' }), { teacherId: fischer, studentsIds: [ben] })
    expect(barred(withoutLicense)).toEqual([])
    const form = fill(withoutLicense, { licenseId: B })
    expect(barred(form)).toEqual([normal, overland])
    expect(form.lessonTypeId, 'exams are not given by default').toBe(normal)
    expect(barred(open(stored)), 'what is stored has been booked').toEqual([normal])
    StudentEntity.update(ben, { quorvia: false })
    expect(barred(form)).toEqual([])
  })
})

describe('a placeholder', () => {
  const placeholder = {
    id: 200,
    type: 'PLACEHOLDER',
    teacherId: fischer,
    allowedLicenses: [B, BE],
    notificationLicenses: [B],
    hasMultipleRequestsAllowed: true,
    meetingPlace: 'Hafen',
    notes: 'Pünktlich',
    duration: 60,
  } as const satisfies Partial<AppointmentForm>
  const request = (id: number) => ({ id, licenseId: B, meetingPlace: 'Bahnhof' })

  it.each([placeholder, { type: 'PRACTICE', teacherId: fischer, duration: 100 }] as const)(
    'is as it was opened after a look at another type: $type',
    (fields) => {
      const form = open(fields)
      const asTheory = fill(form, { type: 'THEORY', notes: 'Im Regen' })
      expect({ ...fill(asTheory, { type: form.type }), edits: [] }).toEqual(form)
    },
  )

  it('gives its instructor, notes and place to what it becomes', () => {
    const { teacherId, notes, meetingPlace, duration } = placeholder
    const kept = { teacherId, notes, meetingPlace, duration, allowedLicenses: [] }
    const form = open({ ...placeholder, licenseId: B, lessonTypeId: overland })
    expect(fill(form, { type: 'PRACTICE' })).toMatchObject({ ...kept, licenseId: null, lessonTypeId: normal })
    expect(fill(form, { type: 'THEORY' })).toMatchObject({ ...kept, licenseId: null, lessonTypeId: null })
  })

  it('has its only request picked, and of several the one that is chosen', () => {
    const requested = { ...placeholder, isRequested: true, lessonTypeId: overland }
    const picked = { licenseId: B, meetingPlace: 'Bahnhof', lessonTypeId: normal }
    expect(open({ ...requested, studentsIds: [request(ben)] })).toMatchObject({
      ...picked,
      lessonTypeId: overland,
      placeholderRequestedStudent: ben,
    })
    const several = open({ ...requested, studentsIds: [request(anna), request(ben)] })
    expect(several).toMatchObject({ placeholderRequestedStudent: null, licenseId: null })
    const chosen = fill(several, { placeholderRequestedStudent: anna })
    expect(chosen).toMatchObject(picked)
    expect(fill(chosen, { placeholderRequestedStudent: null })).toMatchObject({ licenseId: null })
  })

  describe('that is open', () => {
    const places = { [anna]: 'Bahnhof', [ben]: 'Rathaus', [carl]: 'Bahnhof' }
    /** The form after these students ask for the slot, and nobody else. */
    const ask = (form: AppointmentForm, ...students: number[]) => {
      const studentsIds = students.map((id) => ({ id, licenseId: B, meetingPlace: places[id] }))
      const stored = { isRequested: students.length > 0, studentsIds, notes: 'Neu' }
      return followed(form, { ...useAppointmentsStore().initialAppointment!, ...stored })
    }
    const picked = (id: number | null) => ({
      placeholderRequestedStudent: id,
      meetingPlace: id && places[id],
      licenseId: id && B,
    })

    it('has the place of who is picked, whoever else comes and goes', () => {
      const one = ask(fill(open(placeholder), { meetingPlace: 'Kiel', duration: 50 }), anna)
      expect(one).toMatchObject({ ...picked(anna), notes: 'Neu', duration: 50 })
      expect(ask(one, anna, ben)).toMatchObject(picked(anna))
      expect(ask(one, ben)).toMatchObject(picked(ben))

      const chosen = fill(ask(one, anna, carl), { placeholderRequestedStudent: carl })
      expect(ask(chosen, ben, carl)).toMatchObject(picked(carl))
      const elsewhere = fill(chosen, { meetingPlace: 'Kiel' })
      expect(ask(elsewhere, ben, carl)).toMatchObject({ ...picked(carl), meetingPlace: 'Kiel' })
      expect(ask(elsewhere, anna, ben)).toMatchObject(picked(null))
    })

    it('keeps what is written, and is asked for before it becomes something else', () => {
      const form = fill(open(placeholder), { meetingPlace: 'Kiel' })
      expect(ask(form)).toMatchObject({ meetingPlace: 'Kiel', notes: 'Neu' })
      const lesson = fill(form, { type: 'PRACTICE', studentsIds: [ben] })
      expect(ask(lesson)).toMatchObject({ type: 'PRACTICE', studentsIds: [ben], notes: 'Neu' })
      expect(ask(lesson, anna)).toMatchObject({ type: 'PLACEHOLDER', ...picked(anna) })
    })
  })

  it('keeps the licences that others have added and taken out meanwhile', () => {
    const form = fill(open({ ...placeholder, allowedLicenses: [B] }), { allowedLicenses: [B, BE] })
    const stored = { ...useAppointmentsStore().initialAppointment!, allowedLicenses: [A] }
    expect(followed(form, stored).allowedLicenses).toEqual([A, BE])
  })

  it('is told to none who may not ask for it, in whatever order licences are allowed', () => {
    const store = useAppointmentsStore()
    let form = fill(open(placeholder), { notificationLicenses: [B, BE] })
    for (const allowedLicenses of [[BE], [BE, B]]) {
      store.updateAppointmentModel((form = fill(form, { allowedLicenses })))
      expect(store.payload('update')).toMatchObject({ notificationLicenses: allowedLicenses.toSorted() })
    }
  })

  it('has the only licence of the student who opens it, also before the students have come', () => {
    useAuthStore().$patch({
      authUser: { id: anna, type: 'student', licensesIds: [B] } as unknown as UserRecord,
    })
    StudentEntity.deleteAll()
    expect(open(placeholder)).toMatchObject({ licenseId: B, lessonTypeId: normal })
  })
})

it('gives an instructor his own new appointments, and no stored one of nobody', () => {
  signIn('teacher', fischer)
  EventType.create([{ id: 'SPECIAL' }])
  expect(open({ type: 'OFFTIME' }).teacherId).toBe(fischer)
  expect(open({ id: 300, type: 'SPECIAL', teacherId: null }).teacherId).toBe(null)
})
