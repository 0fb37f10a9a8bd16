import { beforeEach, describe, expect, it, vi } from 'vitest'
import { I18n } from '@/locales/I18n'
import {
  AppointmentEntity,
  ChatMessage,
  ChatRoom,
  HappyHour,
  InsightsCategoryEntity,
  InsightsEvaluationItem,
  LessonType,
  License,
  LicenseRequirement,
  Notification,
  Payment,
  PaymentCharge,
  Reservation,
  StudentEntity,
  StudentHistoryEntry,
  Transaction,
  VehicleEntity,
} from '.'
import { deleteAllEntities } from './core'
import { appointmentColor, eventColor } from './eventColors'
import { connectViewer, viewer, type UserType } from './viewer'

const nobody = viewer

function signIn(type: UserType, school = {}) {
  connectViewer({
    ...nobody,
    type,
    id: 1,
    actsAsStudent: type === 'student',
    school: { ...nobody.school, ...school },
  })
}

beforeEach(() => {
  connectViewer(nobody)
  deleteAllEntities()
})

describe('appointments', () => {
  beforeEach(() => {
    LessonType.create([
      { id: 1, name: 'lesson_type.exam', bodyColor: 'red' },
      { id: 2, name: 'lesson_type.gratis_exam', bodyColor: 'blue' },
      { id: 3, name: 'lesson_type.planned_exam' },
      { id: 4, name: 'lesson_type.normal', isDrivingWorktime: true },
    ])
  })

  it.each([
    ['student', 'lesson_type.exam', 'Available placeholder'],
    ['teacher', 'lesson_type.gratis_exam', 'Placeholder'],
    ['elter', 'lesson_type.gratis_exam', 'Placeholder'],
  ] as const)('are called for a %s as they concern them', (type, exam, placeholder) => {
    signIn(type)
    expect(new AppointmentEntity({ lessonTypeId: 2 }).lessonType?.name).toBe(exam)
    expect(AppointmentEntity.eventTypeTranslation('PLACEHOLDER')).toBe(placeholder)
  })

  it('have the same colours for a student and the parent who acts for him', () => {
    connectViewer({ ...nobody, type: 'elter', actsAsStudent: true })
    const exam = new AppointmentEntity({ type: 'PRACTICE', lessonTypeId: 2 })
    expect([eventColor(exam).bodyColor, appointmentColor(exam).bodyColor]).toEqual(['red', 'red'])
  })

  it.each([
    [{ type: 'PRACTICE', status: 'ACCEPTED', lessonTypeId: 4 }, true, true, true],
    [{ type: 'PRACTICE', status: 'ACCEPTED', lessonTypeId: 3 }, false, false, false],
    [{ type: 'PRACTICE', status: 'JOKER_REFUNDED', lessonTypeId: 4 }, false, false, true],
    [{ type: 'PRACTICE', status: 'DECLINED', lessonTypeId: 4 }, false, false, false],
    [{ type: 'THEORY' }, false, true, true],
    [{ type: 'SPECIAL', isWorkTime: false }, false, false, false],
    [{ type: 'SPECIAL', isWorkTime: true }, false, true, true],
  ] as const)('count as work: %o', (record, driving, overall, withMissed) => {
    const appointment = new AppointmentEntity(record)
    expect([appointment.isDrivingWorkingTime, appointment.isOverallWorkingTime]).toEqual([driving, overall])
    signIn('teacher', { includeMissedLessonsInWorkingTime: true })
    expect(appointment.isOverallWorkingTime).toBe(withMissed)
  })
})

it.each([
  [{ y: 17, m: 1 }, '17 Jahre, 1 Monat'],
  [null, ''],
])('tells the age %o', (age, text) => {
  I18n.install('de', { label: { years: 'Jahre', months: 'Monate | Monat | Monate' } })
  expect(new StudentEntity({ age }).ageInYearsAndMonths).toBe(text)
})

it.each([
  [{ street: 'Hauptstr.' }, 'Hauptstr.'],
  [{ postcode: '12345', city: 'Berlin' }, '12345 Berlin'],
  [{ street: 'Hauptstr.', houseNr: '5', postcode: '12345', city: 'Berlin' }, 'Hauptstr. 5, 12345 Berlin'],
])('writes the address of %o', (record, address) => {
  expect(new StudentEntity(record).address).toBe(address)
})

it('asks for lessons with manual transmission for B197 only', () => {
  License.create([
    { id: 1, name: 'B' },
    { id: 2, name: 'B197', requiredMtl: 10 },
  ])
  expect([[1], [1, 2]].map((licenses) => new LicenseRequirement({ licenses }).mtls)).toEqual([0, 10])
})

it.each([
  [{ status: 'odd' }, 'processing', 'mdi-check', 'amber'],
  [{ status: 'succeeded', refunded: true }, 'refunded', 'mdi-undo-variant', 'warning-darken-2'],
])('shows the payment %o', (record, text, icon, color) => {
  const payment = new Payment(record)
  expect([payment.statusText.toLowerCase(), payment.statusIcon, payment.statusColor]).toEqual([
    text,
    icon,
    color,
  ])
})

it('reads a charge by the details of its method', () => {
  const paymentMethod = { type: 'sepa_debit', sepa_debit: { iban_last4: '4711' } }
  expect(new PaymentCharge({ paymentMethod }).pmLast4).toBe('4711')
})

it.each([
  [{ client_name: null, user: 'null' }, 'Keine Informationen'],
  [{ client_name: 'null', user: 'Ada' }, 'Ada'],
])('names the client of %o', (record, name) => {
  expect(new Transaction(record).clientName).toBe(name)
})

it.each([
  [{ action: 'event_updated', moneyAmount: 0 }, 'red', 'by_events'],
  [{ action: 'event_updated', moneyAmount: 12.5 }, 'green', 'by_events'],
  [{ action: 'payment_bonus' }, 'amber', ''],
])('shows the movement %o', (record, color, type) => {
  const entry = new StudentHistoryEntry(record)
  expect([entry.color, entry.historyType]).toEqual([color, type])
})

it('takes the days of a happy hour as a list or a text', () => {
  expect(new HappyHour({ days: 'mon,wed' }).daysArr).toEqual(new HappyHour({ days: ['mon', 'wed'] }).daysArr)
  expect(new HappyHour().daysArr).toEqual([])
})

it.each([
  [{ nextServiceAppointmentAt: '2026-03-02 08:00:00' }, false],
  [
    { nextServiceAppointmentAt: '2026-03-02 08:00:00', nextServiceAppointmentTo: '2026-03-02 12:00:00' },
    true,
  ],
])('knows whether a vehicle is in service: %o', (record, isInService) => {
  vi.useFakeTimers({ now: new Date(2026, 2, 2, 12) })
  expect(new VehicleEntity(record).isInService).toBe(isInService)
  vi.useRealTimers()
})

it('lets a reservation past midnight belong to its first day', () => {
  const { date, duration } = new Reservation({ from: '2026-03-02 23:00', to: '2026-03-03 00:30' })
  expect([date, duration]).toEqual(['2026-03-02', 90])
})

it.each([
  ['teacher', 3],
  ['student', 2],
] as const)('counts the rated items of a category and all below it for a %s', (type, amount) => {
  signIn(type)
  InsightsCategoryEntity.create([{ id: 1, items: [{ id: 9 }] }])
  InsightsCategoryEntity.insert([
    { id: 2, parentId: 1, items: [{ id: 1 }] },
    { id: 3, parentId: 2, items: [{ id: 2 }, { id: 3 }] },
  ])
  InsightsEvaluationItem.create([
    { itemId: 1, evaluationId: 1, score: 5 },
    { itemId: 2, evaluationId: 1, score: 0 },
    { itemId: 9, evaluationId: 1, score: 0 },
  ])
  expect(InsightsCategoryEntity.find(1)?.evaluatedItemsAmount).toBe(amount)
})

it('shows a conversation with the school under the name of the other side', () => {
  const room = new ChatRoom({
    schoolId: 1,
    conversationPartner: { userId: 5, type: 'student', firstName: 'Ada', lastName: 'Byron', avatar: null },
  })
  signIn('student', { name: 'Fahrschule Nord' })
  expect(room.fullTitle).toBe('Fahrschule Nord')
  signIn('school-administrator')
  expect(room.fullTitle).toBe('Ada Byron')
})

it('keeps an own message before the answer that follows it, in whatever form its time comes', () => {
  vi.useFakeTimers({ now: new Date(2026, 11, 23, 14, 0) })
  const own = new ChatMessage({ message: 'Passt 15 Uhr?' })
  vi.useRealTimers()
  const answer = (createdAt: string) => new ChatMessage({ createdAt }).time - own.time
  expect(answer('2026-12-23 14:05:00')).toBe(300_000)
  expect(answer(new Date(2026, 11, 23, 14, 5).toISOString())).toBe(300_000)
})

describe('notifications', () => {
  it.each([
    [
      'a parent reads what a student reads',
      { type: 'AppointmentReminder', data: { hoursBefore: 24, type: 'PRACTICE', id: 7 } },
      { name: 'calendar.appointment', params: { id: 7 } },
    ],
    ['an unknown type only tells', { type: 'StudentEducationFinished' }, undefined],
    ['money that has arrived', { type: 'StudentBalanceFunded', data: { moneyAmount: 25 } }, undefined],
  ])('%s', (_, record, target) => {
    signIn('elter')
    const notification = new Notification(record)
    expect(notification.titleByType).not.toMatch(/^notifications\./)
    expect(notification.messageByType).not.toMatch(/[{}]/)
    expect(notification.target).toEqual(target)
  })

  it.each([
    [{ studentId: 7 }, { name: 'students.student.documents', params: { id: 7 } }],
    [{}, undefined],
  ])('lead administrators to the documents of a student: %o', (data, target) => {
    signIn('school-administrator')
    expect(new Notification({ type: 'StudentDocumentUploaded', data }).target).toEqual(target)
  })

  it('name whole euros alone, and others with their cents', () => {
    const textOf = (moneyAmount: number) =>
      new Notification({ type: 'StudentBalanceFunded', data: { moneyAmount } }).messageByType
    signIn('student')
    expect([25, 1234.5].map(textOf)).toEqual([
      expect.stringMatching(/ 25€$/),
      expect.stringMatching(/ 1\.234,50€$/),
    ])
  })

  it('tell their age in one unit', () => {
    vi.useFakeTimers({ now: new Date(2026, 2, 2, 12) })
    const age = (seconds: number) =>
      new Notification({ createdAt: new Date(Date.now() - seconds * 1000).toISOString() }).timeAgo
    const ages = [0, 61, 2 * 86400 + 5].map(age)
    vi.useRealTimers()
    expect(ages).toEqual(['vor 1 Sekunde', 'vor 1 Minute', 'vor 2 Tagen'])
  })
})

it.each(['2026-10-25', '2027-03-28', '2027-03-29'])('what lasts all day ends at midnight on %s', (day) => {
  expect(new AppointmentEntity({ start: `${day} 00:00:00`, duration: 1440 }).endTime).toBe('00:00')
})
