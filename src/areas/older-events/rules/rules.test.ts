/*
 * Runs the rules and the action lists against real stores and in-memory entities that are filled
 * anew before each test. Most tests take an event from `open`, which goes through the store and
 * `start` as the dialog does, and some change it with `fill`, which calls `follow` after each
 * field. The expectations then read the event itself or what a rule makes of it. Who is signed in
 * matters to many rules, so tests for teachers and students sign in again before they open an
 * event.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it } from 'vitest'
import {
  EventType,
  HappyHour,
  LegacyEvent,
  LessonType,
  License,
  PriceCategoryLessonTypeStatus,
  ProductPriceEntity,
  StudentEntity,
  TeacherEntity,
  TheoryTopic,
  VehicleEntity,
} from '@/entities'
import { deleteAllEntities } from '@/entities/core'
import type { UserRecord } from '@/services/UserApi'
import { useAuthStore } from '@/stores/auth'
import { useSchoolStore } from '@/stores/school'
import { staffActions } from '../staffActions'
import { studentActions } from '../studentActions'
import { exceptedDays, type EventWrites } from '../useEventWrites'
import { useOlderEventsStore, type EventModel } from '../useOlderEventsStore'
import { bodyOf, canBeManual, eventDuration, isTeacherAvailable } from './event'
import { follow, start } from './follow'
import { checkStudentLimits } from './limits'
import { barred, lessonTypes, licenses, students, teachers, typeOptions, vehicles } from './offers'
import { checkIfHappyHour, eventPrice } from './prices'

/**
 * Each kind of entity has its own range of ids, so that a rule that mixes up two kinds finds
 * nothing instead of a chance match.
 */
const [B, B197, A] = [1, 2, 3]
const [normal, exam, lesson, theoryExam, session] = [11, 12, 13, 14, 15]
const [anna, ben, carl] = [21, 22, 23]
const [fischer, schulz] = [31, 32]
/**
 * Far-off days, so that nothing on them has begun. The weekday names matter: the tests of hours,
 * happy hours and weekly limits count on them.
 */
const [tuesday, sunday, christmas] = ['2058-12-10', '2058-12-15', '2058-12-25']

/**
 * The id is that of the first instructor unless `more` brings another, so signing in as a teacher
 * makes that instructor the user.
 */
const signIn = (type: string, more: Partial<UserRecord> = {}) =>
  useAuthStore().$patch({ authUser: { id: fischer, type, ...more } as unknown as UserRecord })

beforeEach(() => {
  // The new Pinia has to be active before `signIn`, which already asks for a store.
  setActivePinia(createPinia())
  deleteAllEntities()
  signIn('school-administrator')
  // The expected list `all` further down repeats this order, so both have to change together.
  EventType.create(
    (['OFFTIME', 'PLACEHOLDER', 'PRACTICE', 'THEORY', 'SPECIAL', 'SIMULATOR'] as const).map((id) => ({ id })),
  )
  License.create([
    { id: B, name: 'B' },
    { id: B197, name: 'B197' },
    { id: A, name: 'A' },
  ])
  // Only the simulator type is payable, which `barred` needs before it looks for a price list
  // entry.
  LessonType.create([
    { id: normal, eventTypeId: 'PRACTICE', group: 'normal', name: 'lesson_type.normal' },
    { id: exam, eventTypeId: 'PRACTICE', group: 'exam', name: 'lesson_type.gratis_exam' },
    { id: lesson, eventTypeId: 'THEORY', group: 'lesson' },
    { id: theoryExam, eventTypeId: 'THEORY', group: 'exam' },
    { id: session, eventTypeId: 'SIMULATOR', payable: 'payable' },
  ])
  // The two differ in lesson length and share no licence, so a rule that takes the wrong
  // instructor gives a visibly different result.
  TeacherEntity.create([
    { id: fischer, lessonDuration: 45, licensesIds: [B, B197], active: true },
    { id: schulz, lessonDuration: 60, licensesIds: [A], active: true },
  ])
  // The first student has exactly one licence in common with the first instructor, B197. The third
  // is deleted but still belongs to that instructor, so he turns up only where a rule keeps those
  // who are chosen already.
  StudentEntity.create([
    { id: anna, licensesIds: [B197, A], teachersIds: [fischer], priceCategoryId: 5, balance: 20 },
    { id: ben, licensesIds: [B], teachersIds: [schulz], priceCategoryId: 6, balance: 20 },
    { id: carl, licensesIds: [B], teachersIds: [fischer], deletedAt: '2026-01-01' },
  ])
})

/** The event as its dialog begins with it; with an id, a stored one. */
function open({ start: at = `${tuesday} 10:00:00`, ...fields }: Partial<EventModel> & { start?: string }) {
  const store = useOlderEventsStore()
  // Cuts `2058-12-10 10:00:00` into the date and `10:00`. The field is called `at` here because
  // `start` must stay the imported function that is called below.
  const slot = { date: at.slice(0, 10), startTime: at.slice(11, 16), duration: 100 }
  // The row gets no more than type, start and length. Status, students and lesson type from
  // `fields` reach only the model, so a test of a rule that reads them from the stored event has
  // to update the row itself.
  if (fields.id) LegacyEvent.insert({ id: fields.id, eventType: fields.type, start: at, duration: 100 })
  // `fields` comes last, so a test can replace the start time or the 100 minutes of the slot.
  store.eventOpenAction({ ...slot, eventType: fields.id ? fields.type : null, ...fields })
  start(store.newEventModel)
  return store.newEventModel
}

/** The event after its user has changed one field after another. */
function fill(event: EventModel, changes: Partial<EventModel>) {
  // Changes apply in the order in which they are written, and each one sees what `follow` made of
  // those before it.
  for (const [name, value] of Object.entries(changes)) {
    Reflect.set(event, name, value)
    follow(event, name as keyof EventModel)
  }
  return event
}

const ids = (rows: readonly { id: number | null }[]) => rows.map(({ id }) => id)

describe('how long an event is', () => {
  // With lessons of 45 minutes the count is rounded up and kept between 2 and 5. A slot of 100
  // minutes needs 3 lessons, 135 minutes, and ends at 12:15; one of 400 would need 9, but gets 5
  // and ends at 13:45.
  it.each([
    { duration: 30, lessonsAmount: 2, endTime: '11:30' },
    { duration: 80, lessonsAmount: 2, endTime: '11:30' },
    { duration: 100, lessonsAmount: 3, endTime: '12:15' },
    { duration: 400, lessonsAmount: 5, endTime: '13:45' },
  ])('a slot of $duration minutes becomes $lessonsAmount lessons', ({ duration, ...planned }) => {
    const event = fill(open({ type: 'PRACTICE', duration }), { teacherId: fischer })
    expect(event).toMatchObject({ ...planned, lessonDuration: 45 })
    // A teacher is the instructor from the start, so the same plan has to come out of opening
    // alone, without a change of `teacherId`.
    signIn('teacher')
    expect(open({ type: 'PRACTICE', duration })).toMatchObject({ ...planned, teacherId: fischer })
    expect(fill(open({ duration }), { type: 'PLACEHOLDER' })).toMatchObject(planned)
  })

  // The second instructor gives lessons of 60 minutes, so a length worked out anew would show up
  // instead of the 50.
  it('a stored lesson keeps its own when its instructor changes', () => {
    const event = open({ id: 9, type: 'PRACTICE', teacherId: fischer, lessonsAmount: 1, lessonDuration: 50 })
    expect(fill(event, { teacherId: schulz })).toMatchObject({ lessonsAmount: 1, lessonDuration: 50 })
  })

  // 75 is no multiple of a lesson, so rounding would show. The other two end at midnight; the last
  // one ends at the clock time at which it began, so its two times alone can't tell a whole day
  // from nothing.
  it.each([
    { startTime: '10:00', duration: 75 },
    { startTime: '22:00', duration: 120 },
    { startTime: '00:00', duration: 1440 },
  ])('an off-time of $duration minutes from $startTime keeps them', ({ startTime, duration }) => {
    const event = open({ startTime, duration })
    expect(eventDuration(event)).toBe(duration)
    expect(bodyOf(event)).toMatchObject({ start: `${tuesday} ${startTime}:00`, duration })
  })
})

describe('what follows a change', () => {
  // Each row holds a title, the event as opened, the changes and the fields expected afterwards;
  // other fields are not compared. The stored off-time keeps its 100 minutes as one lesson and
  // ends at 11:40, whereas a new slot of that length is split into 3. The licence in common is
  // B197, the overlap of B197 and A with B and B197.
  it.each<[string, Partial<EventModel>, Partial<EventModel>, Partial<EventModel>]>([
    [
      'nobody is told without a licence',
      { type: 'PLACEHOLDER', allowedLicenses: [B], notificationLicenses: [B] },
      { allowedLicenses: [] },
      { notificationLicenses: [] },
    ],
    [
      'a stored off-time becomes one lesson of its length',
      { id: 9, teacherId: fischer },
      { type: 'PLACEHOLDER' },
      { lessonsAmount: 1, lessonDuration: 100, endTime: '11:40' },
    ],
    [
      'the only licence in common is chosen',
      { type: 'PRACTICE', teacherId: fischer },
      { studentsIds: [anna] },
      { licenseId: B197, lessonTypeId: normal },
    ],
    [
      'a picked request brings its licence',
      { id: 9, type: 'PLACEHOLDER', requests: [{ studentId: anna, licenseId: A }] },
      { subscriber: { studentId: anna, licenseId: A } },
      { licenseId: A, lessonTypeId: normal },
    ],
    [
      'no second vehicle without the first',
      { secondaryVehicleId: 2 },
      { primaryVehicleId: null },
      { secondaryVehicleId: null },
    ],
    [
      'another licence ends copying',
      { copyForNrOfWeeks: 3, type: 'SIMULATOR' },
      { licenseId: B },
      { copyForNrOfWeeks: null },
    ],
    [
      'another kind of theory begins anew',
      { type: 'THEORY', lessonTypeId: lesson, teacherId: fischer, studentsIds: [anna], licensesIds: [B] },
      { lessonTypeId: theoryExam },
      { teacherId: null, studentsIds: [], licensesIds: [] },
    ],
    [
      'another kind of special event begins anew',
      { type: 'SPECIAL', teacherId: fischer, title: 'Büro', isWorkTime: true },
      { specialType: 'OFFICE' },
      { teacherId: null, title: '', isWorkTime: false },
    ],
  ])('%s', (_, opened, changes, expected) => {
    expect(fill(open(opened), changes)).toMatchObject(expected)
  })

  // The topic has to exist before the change, as its licences are looked up by its id.
  it('a topic brings its licences', () => {
    TheoryTopic.create([{ id: 7, type: 'special', licensesIds: [A] }])
    expect(fill(open({ type: 'THEORY' }), { theoryTopicId: 7 }).licensesIds).toEqual([A])
  })
})

// The second and third row each change one value of the first, which shows that licence and lesson
// type both have to fit.
it.each([
  { licenseId: B197, lessonTypeId: normal, expected: true },
  { licenseId: B197, lessonTypeId: exam, expected: false },
  { licenseId: B, lessonTypeId: normal, expected: false },
])('manual gears: licence $licenseId, lesson type $lessonTypeId', ({ expected, ...event }) => {
  expect(canBeManual(open({ type: 'PRACTICE', ...event }))).toBe(expected)
})

describe('what is on offer', () => {
  const all = ['OFFTIME', 'PLACEHOLDER', 'PRACTICE', 'THEORY', 'SPECIAL', 'SIMULATOR']
  // The last column lists the types that are not disabled. A new event is never settled, so only
  // its day narrows the choice; a stored one stays open only as an off-time, or as a placeholder
  // without requests, that has not begun.
  it.each([
    ['a new event', {}, all],
    ['a new event on a holiday', { start: `${christmas} 10:00:00` }, ['OFFTIME', 'SPECIAL']],
    ['a stored off-time', { id: 9, type: 'OFFTIME' as const }, all],
    ['a stored lesson', { id: 9, type: 'PRACTICE' as const }, []],
    ['an off-time that has begun', { id: 9, start: '2026-01-13 10:00:00', type: 'OFFTIME' as const }, []],
    [
      'a placeholder that is asked for',
      { id: 9, type: 'PLACEHOLDER' as const, requests: [{ studentId: anna, licenseId: B }] },
      [],
    ],
  ])('types of %s', (_, fields, expected) => {
    const options = typeOptions(open(fields))
    expect(options.filter(({ disabled }) => !disabled).map(({ id }) => id)).toEqual(expected)
  })

  // The new lesson has no student yet, so every active instructor is on offer. The stored one has
  // a student of the second instructor only.
  it('of a stored lesson, only the instructors of its student', () => {
    expect(ids(teachers(open({ type: 'PRACTICE' })))).toEqual([fischer, schulz])
    expect(ids(teachers(open({ id: 9, type: 'PRACTICE', studentsIds: [ben] })))).toEqual([schulz])
  })

  // The exam is left out of a new lesson because its group can't be booked, but it stays listed
  // for a stored one. Of the allowed licences A and B the student learns only A.
  it('students see lessons that they can book, and the free exam as an exam', () => {
    signIn('student', { id: anna })
    expect(lessonTypes(open({ type: 'PRACTICE' }))).toMatchObject([{ id: normal }])
    const stored = open({ id: 9, type: 'PRACTICE' })
    expect(lessonTypes(stored)).toMatchObject([{ id: normal }, { id: exam, name: 'lesson_type.exam' }])
    expect(licenses(open({ id: 9, type: 'PLACEHOLDER', allowedLicenses: [A, B] }))).toEqual([A])
  })

  // The stored row has no exam as its lesson type, so once the event has begun the exam is locked
  // and the normal lesson stays free.
  it('what has begun becomes no exam any more', () => {
    const event = open({ id: 9, type: 'PRACTICE', lessonTypeId: normal, start: '2026-01-13 10:00:00' })
    expect(lessonTypes(event).map(({ disabled }) => disabled)).toEqual([false, true])
  })

  const theory = { type: 'THEORY', lessonTypeId: lesson } as const
  // The deleted student belongs to the instructor but appears only when chosen already. Theory
  // leaves out those who take part: with 3 seats and one taken, the other student is offered; with
  // 1 - 1 = 0 seats, or no size, which counts as 0, nobody is.
  it.each<[string, Partial<EventModel>, number[]]>([
    ['a lesson: those of the instructor', { type: 'PRACTICE', teacherId: fischer }, [anna]],
    [
      'a stored lesson: also who has left',
      { type: 'PRACTICE', teacherId: fischer, studentsIds: [carl] },
      [anna, carl],
    ],
    ['a simulator: those who learn for the licence', { type: 'SIMULATOR', licenseId: B }, [ben]],
    ['a room with seats', { ...theory, roomSize: 3, studentsIds: [anna] }, [ben]],
    ['a full room', { ...theory, roomSize: 1, studentsIds: [anna] }, []],
    ['a room without a size', theory, []],
    ['an exam', { ...theory, lessonTypeId: theoryExam, licenseId: A }, [anna]],
  ])('students for %s', (_, fields, expected) => {
    expect(ids(students(open(fields)))).toEqual(expected)
  })

  // A balance of 20 doesn't cover the 50 for the first student. The second has another price
  // category without a price row, which counts as a price of 0, so he is not barred here. After
  // the update the first student drops out of `students` altogether, and the second doesn't learn
  // for A.
  it('who has sat the exam, or has no money or price for it, is not examined', () => {
    ProductPriceEntity.create([{ id: 1, priceCategoryId: 5, productId: theoryExam, licenseId: A, price: 50 }])
    const event = open({ type: 'THEORY', lessonTypeId: theoryExam, licenseId: A })
    expect(barred(event, StudentEntity.all())).toEqual([anna])
    StudentEntity.update(anna, { licensesIdsWithTheoryExam: [A] })
    expect(students(event)).toEqual([])
  })

  // Only price category 5 has an entry for this licence and session, so the student in category 6
  // is barred.
  it('a paid session needs a price in the own price list', () => {
    PriceCategoryLessonTypeStatus.create([{ id: 1, priceCategoryId: 5, licenseId: B, lessonTypeId: session }])
    const event = open({ type: 'SIMULATOR', licenseId: B })
    expect(barred(event, StudentEntity.all())).toEqual([ben])
  })

  // The second vehicle fails as the first choice because of its licence, yet may drive along,
  // since only deletion and being the primary one count there. The third is deleted and appears in
  // neither list.
  it('vehicles of the instructor for the licence; any other may drive along', () => {
    const fitting = { teachersIds: [fischer], licensesIds: [B] }
    VehicleEntity.create([
      { ...fitting, id: 1 },
      { ...fitting, id: 2, licensesIds: [A] },
      { ...fitting, id: 3, deletedAt: '2026-01-01' },
    ])
    const event = open({ type: 'PRACTICE', teacherId: fischer, licenseId: B, primaryVehicleId: 1 })
    expect(ids(vehicles(event).primary)).toEqual([1])
    expect(ids(vehicles(event).secondary)).toEqual([2])
  })
})

describe('what can be done', () => {
  // Empty is enough, because the action lists only pass the functions on and no test runs an
  // action.
  const writes = {} as EventWrites
  const past = '2026-01-13 10:00:00'
  // Cuts off the four characters of `btn.` and marks disabled actions, so that one string shows
  // order, presence and lock.
  const labels = (actions: { label: string; disabled?: boolean }[]) =>
    actions.map(({ label, disabled }) => label.slice(4) + (disabled ? ' (locked)' : '')).join(', ')

  // Confirming a placeholder is locked without a subscriber, so that row also expects opening to
  // pick the single request. An exam needs students instead of an instructor; a day in the office
  // and an open simulator need neither.
  it.each<[string, Parameters<typeof open>[0], string]>([
    ['a new off-time without an instructor', {}, 'ok (locked)'],
    ['a stored off-time', { id: 9, teacherId: fischer }, 'delete, ok'],
    ['a requested lesson', { id: 9, type: 'PRACTICE', status: 'REQUESTED' }, 'decline, confirm'],
    [
      'a placeholder with a request',
      { id: 9, type: 'PLACEHOLDER', requests: [{ studentId: anna, licenseId: B }] },
      'decline, confirm',
    ],
    ['an exam without students', { id: 9, type: 'THEORY', lessonTypeId: theoryExam }, 'delete, ok (locked)'],
    ['a day in the office', { type: 'SPECIAL', specialType: 'OFFICE' }, 'ok'],
    ['an open simulator', { type: 'SIMULATOR' }, 'ok'],
  ])('by staff with %s', (_, fields, expected) => {
    expect(labels(staffActions(open(fields), writes, () => {}))).toBe(expected)
  })

  it.each([
    ['ACCEPTED', 'missed, delete, ok'],
    ['MISSED', 'joker_refund (locked), full_refund, ok'],
    ['MISSED_REFUNDED', 'ok'],
  ])('by staff with a past lesson that is %s', (status, expected) => {
    // Without this setting the joker refund would not be listed at all. It is locked because the
    // student has no joker.
    useSchoolStore().$patch({ hasJoker: true })
    const event = open({ id: 9, type: 'PRACTICE', teacherId: fischer, studentsIds: [anna], start: past })
    // Missing and refunding are decided by the lesson type and status of the stored row, which
    // `open` leaves out.
    LegacyEvent.update(9, { typeEntity: { lesson_type_id: normal, status } })
    expect(labels(staffActions(event, writes, () => {}))).toBe(expected)
  })

  const request = { studentId: anna, licenseId: B }
  // The exam yields nothing because only theory of the group `lesson` can be attended. The last
  // row is empty because the event has begun, whatever its status.
  it.each<[string, Parameters<typeof open>[0], string]>([
    ['a new lesson', { teacherId: fischer }, 'ok'],
    ['an own lesson', { id: 9, type: 'PRACTICE', teacherId: fischer, status: 'ACCEPTED' }, 'delete, ok'],
    ['an own request', { id: 9, type: 'PRACTICE', status: 'REQUESTED' }, 'decline'],
    ['a placeholder', { id: 9, type: 'PLACEHOLDER' }, 'book_placeholder'],
    ['a placeholder asked for', { id: 9, type: 'PLACEHOLDER', requests: [request] }, 'abandon_placeholder'],
    ['a theory lesson', { id: 9, type: 'THEORY', lessonTypeId: lesson }, 'attend_theory_lesson'],
    ['a theory exam', { id: 9, type: 'THEORY', lessonTypeId: theoryExam }, ''],
    ['a simulator', { id: 9, type: 'SIMULATOR' }, 'book_simulator'],
    ['what has begun', { id: 9, type: 'PRACTICE', status: 'ACCEPTED', start: past }, ''],
  ])('by students with %s', (_, fields, expected) => {
    signIn('student', { id: anna })
    useSchoolStore().$patch({ studentCanDeletePractice: true, nonDeletablePeriod: 2 })
    // The returned event isn't needed: `studentActions` reads it from the store, while
    // `staffActions` is handed it.
    open(fields)
    expect(labels(studentActions(writes))).toBe(expected)
  })
})

// The hours hold from 08:00 up to, but not including, 12:00. Sunday has no entry and counts as
// absent.
it('an instructor is there in the hours of the day, and not on a day without any', () => {
  const hours = { isAvailable: true, startTime: '08:00', endTime: '12:00' }
  TeacherEntity.update(fischer, { availableWorkDayHours: { tue: hours } as never })
  const isThere = (at: string) => isTeacherAvailable(open({ teacherId: fischer, start: at }))
  expect([`${tuesday} 08:00`, `${tuesday} 12:00`, `${sunday} 08:00`].map(isThere)).toEqual([
    true,
    false,
    false,
  ])
})

// Three weekly copies of a Wednesday fall on the 18th, the 25th and New Year's Day; the last two
// are holidays.
it('copies leave out holidays', () => {
  expect(exceptedDays('2058-12-11', 3, ['BUND'])).toEqual([christmas, '2059-01-01'])
})

// The event falls on the Tuesday that `open` sets, one of the two days listed. At 10:00 sharp the
// discount is over.
it('a happy hour holds from its first minute until its last has passed', () => {
  HappyHour.create([
    { id: 1, licenseId: B, lessonTypeId: normal, days: 'mon,tue', timeFrom: '08:00', timeTo: '10:00' },
  ])
  const hours = ['07:55', '08:00', '10:00'].map((startTime) =>
    checkIfHappyHour(open({ type: 'PRACTICE', startTime, licenseId: B, lessonTypeId: normal })),
  )
  expect(hours.map(({ length }) => length)).toEqual([0, 1, 0])
})

// 2 lessons of 45 minutes at 40 make 80, which takes the balance of 50 to -30, or to 130 if it is
// paid back.
it('a price is for 45 minutes', () => {
  StudentEntity.update(anna, { balance: 50 })
  ProductPriceEntity.create([{ id: 1, priceCategoryId: 5, licenseId: B, productId: normal, price: 40 }])
  const event = open({
    type: 'PRACTICE',
    studentsIds: [anna],
    licenseId: B,
    lessonTypeId: normal,
    lessonsAmount: 2,
  })
  // Set after opening, so that no rule of `start` can replace it.
  event.lessonDuration = 45
  expect(eventPrice(event)).toMatchObject({ totalPrice: 80, remainedBalance: -30, returnedBalance: 130 })
})

// The last column is the number of messages. Three of the four bookings lie in the week from
// Monday to Sunday, so 3 + 2 breaks a limit of 4, while leaving one out gives 2 + 2, which just
// fits. On the day itself 45 + 45 minutes fit into 90.
it.each([
  ['a week', { maxLessonsAmountPerWeek: 4 }, 2, undefined, 1],
  ['a week, when one of them is changed', { maxLessonsAmountPerWeek: 4 }, 2, 1, 0],
  ['a day', { maxLessonsAmountPerDay: 1 }, 1, undefined, 1],
  ['a day in minutes', { maxLessonsDurationPerDay: 90 }, 1, undefined, 0],
  ['nothing', { maxLessonsAmountPerWeek: null }, 5, undefined, 0],
])('a limit for %s', (_, limits, lessons, exceptId, reached) => {
  signIn('student', { id: anna, ...limits })
  // The ids count from 1, so an `exceptId` of 1 leaves out the lesson on the Tuesday.
  LegacyEvent.create(
    [tuesday, '2058-12-09', sunday, '2058-12-16'].map((day, index) => ({
      id: index + 1,
      eventType: 'PRACTICE',
      studentsIds: [anna],
      start: `${day} 10:00:00`,
      duration: 45,
      typeEntity: { lessons_amount: 1 },
    })),
  )
  expect(checkStudentLimits(tuesday, lessons * 45, lessons, exceptId)).toHaveLength(reached)
})
