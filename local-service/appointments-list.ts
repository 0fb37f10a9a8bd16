import { find, isChosen, list, only, page, records, Refusal, Reply, samples, type Request } from './answers'
import { allAppointments, idsOf, type Appointment } from './appointments'
import { german } from './dates'
import { hasPassedAt } from './exams'
import { textOf } from './locales'
import { notify } from './notifications'
import { dice } from './people'
import { lessonTypes, licenses } from './reference-data'
import type { School } from './school'
import { broadcast, later } from './websocket'

type Filters = Record<string, unknown>

/** The results of its students say it. */
const isPassed = (school: School, one: Appointment) =>
  idsOf(one).some((id) => hasPassedAt(find(school.students, id), one.licenseId ?? 0, one.id))

/** Addresses carry texts alone, the body of an export numbers and flags. */
function matching(school: School, filters: Filters): Appointment[] {
  const { startDates, missed, requested, passedExam } = filters
  const [from = '', to = from || '9999'] = list(String)(startDates)
  return allAppointments(school)
    .filter(
      (one) =>
        !one.deletedAt &&
        one.type !== 'OFFTIME' &&
        one.start.slice(0, 10) >= from &&
        one.start.slice(0, 10) <= to &&
        isChosen(filters.type, one.type) &&
        isChosen(filters.teacher, one.teacherId) &&
        isChosen(filters.lessonTypes, one.lessonTypeId) &&
        isChosen(filters.licenses, ...(one.licenseId ? [one.licenseId] : one.allowedLicenses)) &&
        isChosen(filters.students, ...idsOf(one)) &&
        (!missed || one.status?.includes('MISSED') || one.status === 'JOKER_REFUNDED') &&
        (!requested || one.status === 'REQUESTED' || one.isRequested) &&
        (!passedExam || isPassed(school, one)),
    )
    .sort((one, other) => other.start.localeCompare(one.start))
}

/** A cell that a spreadsheet would take for a formula begins with an apostrophe. */
const cell = (value: unknown) =>
  `"${String(value ?? '')
    .replace(/^(?=[=+\-@])/, "'")
    .replaceAll('"', '""')}"`

/** In the form that German spreadsheets open by a double click. */
function csv(school: School, appointments: Appointment[]): string {
  const names = new Map(school.students.map(({ id, fullName }) => [id, fullName]))
  const kinds = new Map(lessonTypes(school).map(({ id, name }) => [id, textOf(name)]))
  const classes = new Map(licenses(school).map(({ id, name }) => [id, name]))
  const head = [
    'Datum',
    'Beginn',
    'Dauer',
    'Art',
    'Fahrstunde',
    'Klasse',
    'Fahrlehrer',
    'Fahrschüler',
    'Status',
  ]
  const rows = appointments.map((one) => [
    german(one.start),
    one.start.slice(11, 16),
    one.duration,
    textOf(`event_type.${one.type}`),
    kinds.get(one.lessonTypeId ?? 0),
    classes.get(one.licenseId ?? 0),
    one.teacherName,
    idsOf(one)
      .map((id) => names.get(id))
      .join(', '),
    one.status && textOf(`eventStatus.${one.status}`),
  ])
  return `\uFEFF${[head, ...rows].map((row) => row.map(cell).join(';')).join('\r\n')}\r\n`
}

interface Export {
  status: 'pending' | 'cancelling' | 'cancelled' | 'completed'
  fileName: string
  content: string
}

/** The last export of each user, by the account. */
const exports = records(() => new Map<number, Export>())

const isRunning = (one?: Export) => one?.status === 'pending' || one?.status === 'cancelling'

/** Milliseconds that a file takes, so that there is something to wait for and to cancel. */
const buildTime = 2000
const cancelTime = 300

function finish(request: Request, one: Export) {
  const { school, user } = request
  if (exports(school).get(user.userId) !== one) return
  one.status = one.status === 'cancelling' ? 'cancelled' : 'completed'
  const { status, fileName } = one
  broadcast({ school }, `user.${user.userId}`, 'AppointmentsListExportCompleted', { status })
  if (status === 'cancelled') return
  const date = new Date().toLocaleDateString('de-DE', { dateStyle: 'medium' })
  notify({ school }, user.userId, 'AppointmentsListExportCompletedNotification', { fileName, date })
}

/** Who has left the school: only lists of names still hold them. */
const formerStudents = samples(({ size, students }) => {
  const count = size === 'large' ? 11_000 : 8
  const roll = dice(3)
  const names = students.map(({ fullName }) => fullName)
  return Array.from({ length: count }, (_, index) => ({
    id: 200_000 + index,
    fullName: `${names[roll(names.length)]!.split(' ')[0]} ${names[roll(names.length)]!.split(' ')[1]}`,
    active: false,
    deletedAt: index % 2 ? '2025-06-30 12:00:00' : null,
  }))
})

export const appointmentsList = only(['school-administrator'], {
  'GET /school/users': ({ school, query }) => {
    const people =
      query.type === 'teacher' ? school.teachers : [...school.students, ...formerStudents(school)]
    return people.map(({ id, fullName, active, deletedAt }) => ({ id, fullName, active, deletedAt }))
  },

  'GET /appointments/list': ({ school, query }) =>
    page(matching(school, query), query, (one) => ({
      ...one,
      passedExam: isPassed(school, one),
      studentId: idsOf(one)[0] ?? null,
      allowedLicenses: one.allowedLicenses.join(','),
      studentsIds: idsOf(one).join(','),
    })),

  'GET /appointments/list/export': ({ school, user }) => {
    const one = exports(school).get(user.userId)
    return one ? { status: one.status, fileName: one.fileName } : null
  },
  'POST /appointments/list/export': (request) => {
    const { school, user, body } = request
    if (isRunning(exports(school).get(user.userId))) throw new Refusal(422, 'Es läuft schon ein Export.')
    const content = csv(school, matching(school, body.filters as Filters))
    const one: Export = { status: 'pending', fileName: String(body.fileName), content }
    exports(school).set(user.userId, one)
    later(() => one.status === 'pending' && finish(request, one), buildTime)
  },
  'DELETE /appointments/list/export': (request) => {
    const one = exports(request.school).get(request.user.userId)
    if (one?.status !== 'pending') throw new Refusal(422, 'Es läuft kein Export.')
    one.status = 'cancelling'
    later(() => finish(request, one), cancelTime)
  },
  'GET /appointments/list/export/download': ({ school, user }) => {
    const one = exports(school).get(user.userId)
    if (one?.status !== 'completed') throw new Refusal(404, 'Die Datei gibt es nicht mehr.')
    return new Reply(one.content, { 'content-type': 'text/csv; charset=utf-8' })
  },
})
