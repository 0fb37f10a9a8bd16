/*
 * Runs the service on a free port and checks it from outside, over HTTP and websockets. Most tests
 * go through `signIn` for a token and `ask` for a request; the `school` cookie picks the state
 * that a request touches, so tests keep apart by naming a school, and those that name none share
 * one. `entered`, `own` and `paths` feed two sweeping tests, one with an empty school and one with
 * odd values. The later tests set a rule, act on it, and look at balances, notifications or
 * channels.
 */
import { once } from 'node:events'
import { createServer, type Server } from 'node:http'
import { connect as connectTo, type AddressInfo } from 'node:net'
import { addDays, format, sub } from 'date-fns'
import Pusher, { type PresenceChannel } from 'pusher-js'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { file, flag, form, list, number, text } from './answers'
import { day } from './dates'
import { acceptConnections, answer, routes } from './server'

/**
 * Both are set in `beforeAll`, since the port is unknown until the server listens.
 */
let server: Server
let origin: string

beforeAll(async () => {
  // The callback stands for the program's pages: what the service leaves to it is answered with
  // status 200 and a plain word.
  server = createServer((request, response) => void answer(request, response, () => response.end('program')))
  acceptConnections(server)
  // Port 0 lets the system choose a free one, so `origin` can be put together only after this.
  await new Promise<void>((resolve) => server.listen(0, resolve))
  origin = `http://localhost:${(server.address() as AddressInfo).port}`
})
// `fetch` keeps connections open for reuse; this ends those that the server still holds.
afterAll(() => server.closeAllConnections())

/**
 * `as` is a token from `signIn`, not a username. A body given as text is sent as it stands, which
 * allows broken JSON. Without `school` the cookie is empty, and `schoolOf` takes the school with
 * the empty name.
 */
type Sent = { as?: string; school?: string; headers?: Record<string, string>; body?: object | string }

async function ask(method: string, path: string, { as = '', school = '', headers = {}, body }: Sent = {}) {
  // Paths under `/local/` stand at the root, the others behind `/api/v1`: `/students/1` becomes
  // `/api/v1/students/1`. A `FormData` body gets no content type here, because `fetch` has to
  // write it together with the boundary between the parts. The caller's headers come last and win
  // over these.
  const response = await fetch(`${origin}${path.startsWith('/local/') ? '' : '/api/v1'}${path}`, {
    method,
    headers: {
      ...(body instanceof FormData ? {} : { 'content-type': 'application/json' }),
      cookie: `school=${school}`,
      authorization: `Bearer ${as}`,
      ...headers,
    },
    body: body instanceof FormData || typeof body === 'string' ? body : JSON.stringify(body),
  })
  // The whole header is compared, so an answer with anything after the type, such as a charset,
  // would be read as text. `never` lets each caller cast the data to what it expects.
  const isJson = response.headers.get('content-type') === 'application/json'
  return { status: response.status, data: (isJson ? await response.json() : await response.text()) as never }
}

/**
 * The ready-made users and those entered by the tests share one password, so a name or an e-mail
 * address is enough here. The status is not checked: a failed login shows itself in the request
 * that follows.
 */
async function signIn(username: string, school = ''): Promise<string> {
  const { data } = await ask('POST', '/login', { school, body: { username, password: 'fahrschule' } })
  return (data as { access_token: string }).access_token
}

test.each([
  ['', 'GET', '/user', 401],
  ['', 'GET', '/locales', 200],
  ['admin', 'GET', '/nowhere', 404],
  ['admin', 'GET', '/students/9999', 404],
  ['admin', 'GET', '/notifications/school/settings', 200],
  ['teacher', 'GET', '/notifications/school/settings', 403],
  ['teacher', 'GET', '/price-categories', 200],
  ['teacher', 'POST', '/students/1/notify/negative-balance', 422],
  ['student', 'GET', '/students/1', 200],
  ['student', 'GET', '/students/2', 403],
  ['parent', 'GET', '/students/2', 200],
  ['parent', 'GET', '/eltern', 403],
  ['parent for 2', 'GET', '/eltern', 200],
  ['parent for 1', 'GET', '/school', 412],
])('%s: %s %s is answered with %i', async (who, method, path, status) => {
  // `parent for 2` signs in `parent` and sends `x-student-id: 2`; `admin` has no second part and
  // sends no such header.
  const [name, child] = who.split(' for ')
  const headers: Record<string, string> = child ? { 'x-student-id': child } : {}
  // An empty name skips the login, so the request goes out without a token.
  expect((await ask(method, path, { as: name && (await signIn(name)), headers })).status).toBe(status)
})

test('a form arrives with its nested fields, lists and files', async () => {
  const sent = new FormData()
  // The service takes the method from this field: the POST below is recorded as a PUT.
  sent.append('_method', 'PUT')
  sent.append('licensesIds[]', '3')
  // Brackets build the structure: `[]` adds to a list, `[0][licenseId]` sets a field of the first
  // object in one.
  sent.append('requirements[0][licenseId]', '3')
  sent.append('photo', new File(['x'], 'car.png', { type: 'image/png' }))
  // The status is not looked at, as what counts here is how the request was recorded.
  await ask('POST', '/cars/7?filters[years][]=2024', { school: 'form', body: sent })
  const { data } = await ask('GET', '/local/requests', { school: 'form' })
  // Exactly one entry is expected, though this test has asked for `/local/requests` as well: such
  // calls are not recorded.
  expect(data).toEqual([
    expect.objectContaining({ method: 'PUT', query: { filters: { years: ['2024'] } } }) as unknown,
  ])
  const [request] = data as { body: object }[]

  const kinds = {
    licensesIds: list(number),
    requirements: list((one) => form(one, { licenseId: number })),
    photo: file,
  }
  // An existing record, to show what an update does to it. `name` and `active` were not sent and
  // become null and false, `year` is added as null, and the photo is replaced by a data URL, in
  // which `eA==` is the letter x.
  const car = { photo: 'old', name: 'Golf', active: true }
  Object.assign(car, form(request?.body, { ...kinds, name: text, active: flag, year: number }))
  expect(car).toEqual({
    licensesIds: [3],
    requirements: [{ licenseId: 3 }],
    photo: 'data:image/png;base64,eA==',
    name: null,
    active: false,
    year: null,
  })
  // Unlike the other kinds, a missing file is left out altogether, so that `Object.assign` keeps
  // the old picture.
  expect(form({}, kinds)).not.toHaveProperty('photo')
})

test('a picture that somebody sent in can run no script where it is opened', async () => {
  const as = await signIn('student')
  const body = new FormData()
  body.append('title', 'Passbild')
  // An SVG can carry a script, which a browser would run if the picture were opened as a page of
  // its own.
  body.append('file', new File(['<svg><script>alert()</script></svg>'], 'ich.svg', { type: 'image/svg+xml' }))
  const { data } = await ask('POST', '/students/1/own-documents', { as, body })
  // The file is fetched from the address in the answer, because the policy has to be on the served
  // file itself.
  const { headers } = await fetch((data as { file: string }).file)
  expect(headers.get('content-security-policy')).toMatch(/default-src 'none'.*sandbox/)
})

test('a request that cannot be read is refused, and the service goes on', async () => {
  // The text is sent raw and is not valid JSON, so the body cannot be parsed.
  expect((await ask('POST', '/login', { body: '{' })).status).toBe(400)
  expect((await ask('POST', '/local/nothing')).status).toBe(404)
  // Read as a reference to another address, two slashes begin a host that is empty here; the
  // request still has to get the program's page.
  expect((await fetch(`${origin}//`)).status).toBe(200)
  // A plain socket, because a websocket client would refuse to send what follows.
  const socket = connectTo(Number(new URL(origin).port))
  const headers = [
    'Upgrade: websocket',
    'Sec-WebSocket-Version: 13',
    `Sec-WebSocket-Key: ${'A'.repeat(22)}==`,
  ]
  // The two empty strings at the end give the blank line that closes the headers; without it the
  // server would go on waiting.
  socket.write(
    ['GET /app/local HTTP/1.1', 'Host: localhost', 'Connection: Upgrade', ...headers, '', ''].join('\r\n'),
  )
  // Waits for the answer to the handshake, so that the next bytes arrive on an open websocket and
  // not as part of the request.
  await once(socket, 'data')
  // Plain text where a websocket frame is due. The server ends this one connection, and the last
  // request shows that it still answers others.
  socket.write('no frame')
  await once(socket, 'close')
  expect((await ask('GET', '/locales')).status).toBe(200)
})

test('each school is its own, and fails only when it was told to', async () => {
  // A POST here gives the named school a fresh start with these changes, while a PATCH, as used
  // further down, alters the school as it stands.
  await ask('POST', '/local/school', {
    school: 'a',
    body: { school: { name: 'Eins' }, users: { student: { balance: 7 } } },
  })
  // The fault is tied to the path `/school` and runs out after two answers, so the logins below
  // are not touched by it.
  await ask('POST', '/local/faults', { school: 'a', body: { path: '/school', status: 500, times: 2 } })
  const [here, there] = [await signIn('admin', 'a'), await signIn('admin', 'b')]
  const schools = async (as: string, school: string) => (await ask('GET', '/school', { as, school })).status
  expect(await schools(there, 'b')).toBe(200)
  // The calls in the array are awaited one after the other: the first two use up the fault, and
  // the third gets through.
  expect([await schools(here, 'a'), await schools(here, 'a'), await schools(here, 'a')]).toEqual([
    500, 500, 200,
  ])
  // A student is one record, whoever looks at it.
  for (const path of ['/user', '/students/1'])
    expect((await ask('GET', path, { as: await signIn('student', 'a'), school: 'a' })).data).toMatchObject({
      balance: 7,
    })
  expect((await ask('GET', '/school', { as: there, school: 'b' })).data).not.toMatchObject({ name: 'Eins' })
})

test('without credits nobody is entered', async () => {
  const school = 'credits'
  await ask('POST', '/local/school', { school, body: { school: { credits: 0 } } })
  const as = await signIn('admin', school)
  // Besides the refusal, the credits are read again: they have to stay at 0 and not fall below it.
  expect((await ask('POST', '/students', { as, school, body: student })).status).toBe(422)
  expect((await ask('GET', '/school', { as, school })).data).toMatchObject({ credits: 0 })
})

test('the age of a student follows the birth date', async () => {
  // Counted back from today, so that the expected age holds whenever the test runs. The age itself
  // is not sent, and has to be derived from the date.
  const birthDate = format(sub(new Date(), { years: 15, months: 2 }), 'yyyy-MM-dd')
  // This changes the school that tests without a name share, so they should not rely on this
  // student's birth date.
  await ask('PATCH', '/local/school', { body: { users: { student5: { birthDate } } } })
  const { data } = await ask('GET', '/students/5', { as: await signIn('admin') })
  expect(data).toMatchObject({ age: { y: 15, m: 2 } })
})

test('a new vehicle has no past, and is refuelled at once', async () => {
  const school = 'vehicle'
  const as = await signIn('admin', school)
  // The path is what follows `/vehicles`: empty text creates one, and `/${id}/mileages` reads one
  // of its lists.
  const send = async (method: string, path: string, body?: object) =>
    (await ask(method, `/vehicles${path}`, { as, school, body })).data as { id: number }
  const { id } = await send('POST', '', { make: 'Audi', model: 'A3', licensePlate: 'HH-N 1', licenses: [1] })
  for (const list of ['mileages', 'refueling', 'services', 'expenses'])
    expect(await send('GET', `/${id}/${list}`)).toEqual([])
  const refueling = { mileage: 20, fuelPrice: 170, fuelAmount: 40 }
  // The new vehicle has no earlier mileage to compare with, and even a low one such as 20 has to
  // be taken.
  expect(await send('POST', `/${id}/refueling`, refueling)).toMatchObject({ refueling: { mileage: 20 } })
})

test('students see their own lessons, what they may join, and of others only when their instructors have no time', async () => {
  type Entry = { type: string; studentId: number | null; studentName: string; meetingPlace: string | null }
  const calendar = async (who: string) =>
    (await ask('GET', '/calendar', { as: await signIn(who) })).data as Entry[]
  // Other kinds of entries carry no single student, so the checks on names look at practice
  // lessons alone.
  const practice = ({ type }: Entry) => type === 'PRACTICE'
  const [all, own] = [await calendar('admin'), await calendar('student')]
  // Makes sure that the calendar is well filled with other people's lessons. With an empty one the
  // checks below would say little.
  expect(new Set(all.filter(practice).map(({ studentId }) => studentId)).size).toBeGreaterThan(20)
  const others = own.filter((entry) => practice(entry) && entry.studentId !== 1)
  // `join` turns null into empty text, so an entry without id, name and meeting place gives `,,`.
  // A set of just this one value means two things: other people's lessons are shown, and none of
  // them tells whose it is or where.
  expect(new Set(others.map((one) => [one.studentId, one.studentName, one.meetingPlace].join()))).toEqual(
    new Set([',,']),
  )
  expect(own.some(({ type }) => type === 'THEORY')).toBe(true)
})

test('who pays from a balance books only what has a price', async () => {
  const school = 'prices'
  const as = await signIn('admin', school)
  const send = (method: string, path: string, body: object) => ask(method, path, { as, school, body })
  // This becomes the third price list, hence the `priceCategoryId: 3` below. It starts without
  // prices.
  await send('POST', '/price-categories', { name: 'Sommer', licensesIds: [1] })
  await send('PATCH', '/local/school', { users: { student5: { priceCategoryId: 3 } } })
  // A date far ahead lies in the future whenever the test runs, and away from the sample lessons
  // around today.
  const lesson = { start: '2058-03-05 10:00:00', duration: 45, teacherId: 1, studentsIds: [5] }
  const book = () => send('POST', '/appointments/practices', { ...lesson, licenseId: 1, lessonTypeId: 1 })
  // The message names the price list, which tells this refusal apart from others with status 422.
  expect(await book()).toMatchObject({
    status: 422,
    data: { message: expect.stringContaining('Sommer') as unknown },
  })

  const products = [{ id: 1, type: 'lesson-type', price: 70 }]
  const prices = { priceCategoryId: 3, licenseId: 1, isCompleted: true, products }
  await send('POST', '/prices/save', prices)
  // The same booking goes through once the list has a price, and the 45 minutes cost exactly the
  // 70 that were saved.
  expect(await book()).toMatchObject({ status: 200, data: { items: [{ cost: 70 }] } })
})

test('a request that could not be confirmed stays as the student sent it', async () => {
  const school = 'confirm'
  const body = {
    isCalendarEmpty: true,
    users: { teacher: { studentCanCreatePractice: false, bookingLimitMax: 0 } },
  }
  await ask('POST', '/local/school', { school, body })
  const [admin, student] = [await signIn('admin', school), await signIn('student5', school)]
  const lesson = { start: '2058-03-05 10:00:00', duration: 45, teacherId: 1, licenseId: 1, lessonTypeId: 1 }
  const book = (as: string, fields: object) =>
    ask('POST', '/appointments/practices', { as, school, body: { ...lesson, ...fields } })
  const { items } = (await book(student, { studentsIds: [5] })).data as { items: { id: number }[] }
  // Another teacher and another student take vehicle 1 at the same time, so the vehicle is the one
  // thing in the way of the confirmation.
  await book(admin, { teacherId: 2, studentsIds: [6], primaryVehicleId: 1 })
  const confirmation = { as: admin, school, body: { ...lesson, studentsIds: [5], primaryVehicleId: 1 } }
  const path = `/appointments/practices/${items[0]!.id}/confirm`
  expect((await ask('PUT', path, confirmation)).status).toBe(422)
  const { data } = await ask('GET', `/appointments/${items[0]!.id}`, { as: admin, school })
  // A refused confirmation may not leave half of its changes behind: neither the new status nor
  // the vehicle that was sent with it.
  expect(data).toMatchObject({ status: 'REQUESTED', primaryVehicleId: null })
})

test('a student books within the own limits, whatever the kind of request; staff may go beyond them', async () => {
  const school = 'limits'
  // A lesson of 90 minutes counts as two, so one fills a day and two fill a week. The high balance
  // keeps money from being the reason for a refusal.
  const limits = { balance: 900, maxLessonsAmountPerDay: 2, maxLessonsAmountPerWeek: 4 }
  const users = { student5: limits, teacher: { bookingLimitMax: 0 } }
  await ask('POST', '/local/school', { school, body: { isCalendarEmpty: true, users } })
  const [admin, student] = [await signIn('admin', school), await signIn('student5', school)]
  const lesson = { duration: 90, teacherId: 1, licenseId: 1, lessonTypeId: 1, studentsIds: [5] }
  const book = async (as: string, start: string) =>
    (await ask('POST', '/appointments/practices', { as, school, body: { ...lesson, start } })).status
  expect(await book(student, '2058-03-05 08:00:00')).toBe(200)
  // Two of two lessons are used on this day, so another 90 minutes would make four.
  expect(await book(student, '2058-03-05 12:00:00')).toBe(422)
  // A new day, and the week now stands at four of four.
  expect(await book(student, '2058-03-06 08:00:00')).toBe(200)
  // The third day would be free, but the week is full. Here the student asks for an offered slot
  // instead of booking, and the weekly limit has to hold there as well.
  const slot = { start: '2058-03-07 08:00:00', duration: 90, teacherId: 1, allowedLicenses: [1] }
  const offered = await ask('POST', '/appointments/placeholders', { as: admin, school, body: slot })
  const { id } = (offered.data as { items: [{ id: number }] }).items[0]
  const request = { as: student, school, body: { studentsIds: [5], licenseId: 1, lessonTypeId: 1 } }
  expect((await ask('POST', `/appointments/placeholders/${id}/request`, request)).status).toBe(422)
  // Same student, same full week: the administrator's booking is taken nevertheless.
  expect(await book(admin, '2058-03-07 12:00:00')).toBe(200)
  // 5 March 2058 is a Tuesday, so the 11th is the Monday of the next week, where the count begins
  // anew.
  expect(await book(student, '2058-03-11 08:00:00')).toBe(200)
})

/**
 * The password is the one that `signIn` uses, so whoever is entered from this can log in.
 * `pastDays` leaves out this birth date, since an answer may rightly name it.
 */
const person = {
  firstName: 'Nora',
  lastName: 'Neu',
  birthDate: '2001-03-15',
  password: 'fahrschule',
  active: true,
}
const place = { name: 'Deich', street: 'Deich', houseNr: '3', postcode: '20359', city: 'Hamburg' }
/**
 * Holds the fields of all three steps, because the step `profile` has the earlier ones checked
 * again. The parents' registration and the general settings of a user take the same object.
 */
const registration = {
  ...person,
  ...place,
  email: 'nora@example.com',
  gender: 'W',
  placeOfBirth: 'Kiel',
  phone: '040 123456',
  registrationStep: 'profile',
  passwordConfirmation: 'fahrschule',
  schoolResourceId: 'S100200',
  licenseId: 1,
}
const student = {
  ...person,
  email: 'nora@example.com',
  educationStatus: 'learning',
  licensesIds: [1],
  teachersIds: [1],
  licensesRequirements: [{ licenseId: 1, licenseRequirementId: 1 }],
  quorvia: true,
  priceCategoryId: 1,
}
const lesson = { duration: 90, teacherId: 1, licenseId: 1, lessonTypeId: 1 }
/**
 * `at(1, '18:00')` is tomorrow at six in the evening, and a negative distance lies in the past. In
 * `entered`, the appointments of tomorrow are two hours apart, so that lessons of 90 minutes with
 * the same teacher do not overlap.
 */
const at = (distance: number, time = '10:00') => ({ ...lesson, start: `${day(distance)} ${time}:00` })
const prices = { priceCategoryId: 1, licenseId: 1, isCompleted: true }
const client = { clientName: 'Nora Neu', addressLine1: 'Deich 3', addressLine2: '20359 Hamburg' }
/**
 * For tomorrow, so the same object serves `entered` and the setting that switches reservations
 * off.
 */
const reservation = { teacherId: 1, date: day(1), timeFrom: '10:00', timeTo: '11:00' }
const account = { login: 'nora', password: 'fahrschule', primaryLanguage: 'de', classes: ['B'] }
const upload = new FormData()
upload.append('title', 'Merkblatt')
upload.append('file', new File(['%PDF-1.4'], 'merkblatt.pdf', { type: 'application/pdf' }))

/** A record of each kind. None needs one that follows. */
const entered: [request: string, body: object][] = [
  ['POST /vehicles', { make: 'Opel', model: 'Corsa', licensePlate: 'HH-OP 7', licenses: [1] }],
  ['POST /vehicles/1/refueling', { mileage: 30, fuelPrice: 170, fuelAmount: 40 }],
  ['POST /vehicles/1/mileages', { mileage: 40 }],
  ['POST /vehicles/1/services', { dateFrom: day(1), timeFrom: '08:00', dateTo: day(1), timeTo: '09:00' }],
  ['POST /vehicles/1/expenses', { type: 'CAR_WASH_DETAILING', date: day(0), amount: 12.5 }],
  ['POST /teachers', { ...person, email: 'nils@example.com', licensesIds: [1], vehiclesIds: [1] }],
  ['POST /vehicles/1/reservations', reservation],
  ['POST /school-administrators', { ...person, email: 'nina@example.com' }],
  ['POST /registration', registration],
  ['POST /elter-registration', { ...registration, email: 'nele@example.com' }],
  ['POST /price-categories', { name: 'Sommer', licensesIds: [1] }],
  ['POST /prices/save', { ...prices, products: [{ id: 1, type: 'lesson-type', price: 70 }] }],
  ['POST /learning-materials', { name: 'Lehrbuch', price: 10, priceCategoryId: 1, licenseId: 1 }],
  ['POST /license-requirements', { name: 'Auffrischung', licenses: [1], active: true }],
  ['PUT /students/1', student],
  ['POST /students', { ...student, email: 'noah@example.com' }],
  ['POST /insights/assignment/1/license/1', { template: 1, selfEvaluation: true }],
  ['POST /redazidovurez/license-codes/register', { ...account, studentId: 1 }],
  ['PUT /students/1/update-manual-balance', { type: 'manual_funded', amount: 500, note: '' }],
  ['POST /students/1/notes', { text: 'Fährt gern früh' }],
  ['POST /students/1/documents/contract', { licenses: [{ id: 1 }], priceCategoryId: 1 }],
  ['POST /students/1/pay-for-license', { licenseId: 1, learningMaterial: true, learningMaterialAmount: 10 }],
  ['POST /students/1/services', { date: day(0), description: 'Kopien', price: 12, taxRate: 19 }],
  ['POST /invoices', { ...client, studentId: 1, services: [1] }],
  ['POST /students/1/own-documents', upload],
  ['POST /school/documents', upload],
  [
    'POST /school/print-media',
    { flyers: true, stickers: {}, schoolAddress: place, deliveryAddress: {}, price: {} },
  ],
  ['POST /student-service-templates', { description: 'Kopien', price: 12, taxRate: 19 }],
  ['POST /school/happy-hours', { ...lesson, days: ['sun'], timeFrom: '11:00', timeTo: '12:00', discount: 5 }],
  ['POST /offices', place],
  ['POST /meeting-places', place],
  ['POST /invoice-addresses', place],
  ['POST /appointments/practices', { ...at(0, '00:00'), studentsIds: [1], primaryVehicleId: 1 }],
  ['POST /appointments/theories', { ...at(1, '18:00'), lessonTypeId: 11, allowedLicenses: [1] }],
  ['POST /appointments/simulators', { ...at(1), lessonTypeId: 14, officeId: 1, simulatorName: 'Simulator' }],
  ['POST /appointments/placeholders', at(1, '12:00')],
  ['POST /appointments/offtimes', at(1, '14:00')],
  ['POST /appointments/specials', { ...at(1, '16:00'), specialName: 'Büro' }],
  ['POST /tickets', { type: 'issue', topic: 'Rechnung', text: 'Ohne Logo' }],
  ['POST /messenger/rooms/dialog', { id: '1', participantId: 2 }],
  [
    'POST /messenger/rooms/1/messages/store',
    { id: '1', message: 'Moin', createdAt: new Date().toISOString() },
  ],
]

/** What each school has from the beginning, such as the licences. */
const provided =
  /^\/(exam-org|insights\/templates|lesson-types|licenses?|notifications\/|one-time|patch-notes|school(-admin.*|\/data)?$|stripe|students-directory\/tree|theory-topics|user$|.*formData)/
/** These need a payment, or a choice in the query. */
const incomplete =
  /export\/download|payments\/1|payouts\/1|documents\/(education|one-time)|worktime-pdf|search-by/

/** Days before today that an answer names: records that nobody has entered come with a past. */
const pastDays = (data: unknown) =>
  (JSON.stringify(data).match(/\d{4}-\d\d-\d\d|\d\d\.\d\d\.\d{4}/g) ?? [])
    .map((date) => date.split('.').reverse().join('-'))
    .filter((date) => date < day(-1) && date !== person.birthDate)

/**
 * Taken from the routes themselves, so a new GET route is tested without being listed here.
 * `/students/:id/notes` becomes `/students/1/notes`, which is why `entered` has to create a first
 * record of each kind.
 */
const paths = routes
  .filter(({ method, path }) => method === 'GET' && !path.startsWith('/local/'))
  .map(({ path }) => path.replace(/:\w+/g, '1'))

test('a school in real use begins empty, and answers everywhere with what was entered alone', async () => {
  const school = 'real use'
  // The school starts with demo mode off; it is turned on so that there is something to switch
  // from.
  await ask('PATCH', '/local/school', { school, body: { school: { isDemoModeEnabled: true } } })
  const admin = await signIn('admin', school)
  await ask('PUT', '/school/switch-to-real-usage', { as: admin, school })
  // Nothing has been entered yet, so no answer may contain a record. Searching the JSON text finds
  // an id at any depth, and the path given to `expect` names the route that fails.
  for (const path of paths.filter((one) => !provided.test(one)))
    expect(JSON.stringify(await ask('GET', path, { as: admin, school })), path).not.toContain('"id":')

  // The order of the list counts: `/vehicles/1/refueling` needs the vehicle that was posted before
  // it. In the emptied school the first record of a kind has id 1.
  for (const [request, body] of entered) {
    const [method = '', path = ''] = request.split(' ')
    expect(await ask(method, path, { as: admin, school, body }), request).toMatchObject({ status: 200 })
  }
  // An administrator, and the teacher and the student who were entered just now; these two sign in
  // by their e-mail address.
  for (const name of ['admin', 'nils@example.com', 'nora@example.com']) {
    const as = await signIn(name, school)
    for (const path of paths) {
      const { status, data } = await ask('GET', path, { as, school })
      // A refusal is fine for a teacher or a student without the right, but a failure of the
      // service is not.
      expect(status, `${name}: ${path}`).toBeLessThan(500)
      // More is asked of the administrator: a 404 would mean that a record with id 1 is missing
      // from `entered`. Routes in `incomplete` are left out, as they need more than that.
      if (name === 'admin' && !incomplete.test(path)) expect([200, 403], path).toContain(status)
      // Each entered record is dated yesterday at the earliest, so an older date has to come from
      // somewhere else.
      if (!provided.test(path)) expect(pastDays(data), path).toEqual([])
    }
  }
})

/**
 * Tomorrow at ten for student 5, the usual booking of the settings tests.
 */
const soon = { ...at(1), studentsIds: [5] }
const book = 'POST /appointments/practices'
/**
 * The five fields that `PUT /school/settings` requires. The others are left out, so the durations
 * are read as null.
 */
const general = {
  name: 'Nord',
  mainStreet: 'Deich',
  mainHouseNr: '3',
  mainPostcode: '20359',
  mainCity: 'Kiel',
}
const events = { userType: 'student', notificationGroup: 'events' }
/**
 * Asks for at least one lesson type with at least one entry for licence 1 of this duration; other
 * types and licences may differ.
 */
const withDuration = (duration: number) => {
  const licenseDuration = expect.arrayContaining([{ licenseId: 1, duration }]) as unknown
  return expect.arrayContaining([expect.objectContaining({ licenseDuration })]) as object
}
const preferences = { customAvailableWorkHours: {} }
const onlyPlaceholders = { ...preferences, onlyPlaceholdersBooking: true }

/**
 * Changes to the school's settings and to users' own. The third element says who sends them, while
 * `entered` has no such element and is sent by the administrator.
 */
const own: [request: string, body: object, who: string][] = [
  ['PUT /school/settings', general, 'admin'],
  ['PUT /school/settings/education', { maxLessonsAmountPerDay: 2, balanceLimitAmount: 50 }, 'admin'],
  ['PUT /notifications/user/100001/settings', { ...events, sendMethod: ['database'] }, 'student'],
  ['PUT /user/settings/general', { ...registration, landline: '040 123456' }, 'student'],
  ['PUT /user/settings/general', { ...person, email: '' }, 'teacher'],
  [
    'PUT /teacher/settings/preferences',
    { ...preferences, availableWorkDays: ['mon'], tokens: [] },
    'teacher',
  ],
]

// Null and an empty object stand for what a client might send in place of a text, a number or a
// list.
test.each([null, {}])('whoever sends %j in any field stops nobody else', async (odd) => {
  // Gives `odd null` and `odd [object Object]`, so the two runs do not share a school.
  const school = `odd ${odd}`
  // Numbers the e-mail addresses, so that a repeated request is not refused for an address that is
  // taken already.
  let count = 0
  for (const [request, fields, who = 'admin'] of [...entered, ...own]) {
    const as = await signIn(who, school)
    const [method = '', path = ''] = request.split(' ')
    const send = async (changes: object) => {
      const email = `${++count}@example.com`
      // The order matters: the fresh address replaces the one in the fields, and the odd value
      // comes last, so that it also reaches `email` when that is the field under test.
      const body = { ...fields, ...('email' in fields && { email }), ...changes }
      const { status } = await ask(method, path, { as, school, body })
      // Refusing an odd value is fine. Failing on it is not, and the message tells which request
      // and field did it.
      expect(status, `${request} ${JSON.stringify(changes)}`).toBeLessThan(500)
      return status === 200
    }
    // First one by one, then all that were taken.
    const taken = {}
    // Fields are tried alone first, because one refused value would hide how the others are
    // treated. Those that were accepted are then sent together, which reaches code behind the
    // checks.
    for (const name of Object.keys(fields))
      if (await send({ [name]: odd })) Object.assign(taken, { [name]: odd })
    await send(taken)
  }
  // Puts an ordinary lesson beside the odd records, so that the calendars and lists below have
  // something to work on. Its own status does not matter here.
  await ask('POST', '/appointments/practices', { as: await signIn('admin', school), school, body: soon })
  for (const name of ['admin', 'teacher', 'student']) {
    const as = await signIn(name, school)
    // Here an odd value that was stored earlier would show: every page has to open for all three,
    // whoever sent it.
    for (const path of paths)
      expect((await ask('GET', path, { as, school })).status, `${name}: ${path}`).toBeLessThan(500)
  }
})

/** Who sets what, what is done then, and what the last answer is, a status or its data, for each thing that can be set. */
type Setting = [
  name: string,
  request: string,
  then: [request: string, body?: object][],
  ...answers: [set: object, answer: number | object][],
]

// Each request begins with the user who sends it. Some rows need arithmetic: in `durations of
// lessons` both lessons take 90 minutes. With a normal duration of 90 and the special one unset,
// so 45, they count as 1 and 2; with the normal one unset and the special one at 30, as 2 and 3.
// In `minimal balance` the student's 100 lies below the 110 asked for. `/students/35` is the one
// just registered, after the 34 who are there from the start.
test.each<Setting>([
  [
    'booking without credit',
    'admin PUT /school/settings/education',
    [[`admin ${book}`, { ...soon, studentsIds: [10] }]],
    [{ isNegativeBalanceAllowed: true }, 200],
    [{ isNegativeBalanceAllowed: false }, 422],
  ],
  [
    'minimal balance',
    'admin PUT /school/settings/education',
    [[`student5 ${book}`, soon]],
    [{ balanceLimitAmount: 110, isBalanceLimitEnabled: true }, 422],
    [{ balanceLimitAmount: 110, isBalanceLimitEnabled: false }, 200],
  ],
  [
    'cancellation period',
    'admin PUT /school/settings/education',
    [[`admin ${book}`, soon], ['student5 DELETE /appointments/practices/1']],
    [{ studentCanDeletePractice: true, nonDeletablePeriod: 0 }, 200],
    [{ studentCanDeletePractice: true, nonDeletablePeriod: 2 }, 403],
    [{ studentCanDeletePractice: null, nonDeletablePeriod: 0 }, 403],
  ],
  [
    'limits of new students',
    'admin PUT /school/settings/education',
    [['admin POST /registration', registration], ['admin GET /students/35']],
    [{ maxLessonsAmountPerDay: 1 }, { maxLessonsAmountPerDay: 1 }],
    [{ maxLessonsAmountPerDay: null }, { maxLessonsAmountPerDay: null }],
  ],
  [
    'usual duration of a lesson',
    'admin PUT /school/settings',
    [['admin GET /lesson-types']],
    [{ ...general, lessonDuration: 30 }, withDuration(30)],
    [{ ...general, lessonDuration: 60 }, withDuration(60)],
  ],
  [
    'durations of lessons',
    'admin PUT /school/settings',
    [
      [`admin ${book}`, { ...soon, ...at(-1, '10:00') }],
      [`admin ${book}`, { ...soon, ...at(-1, '12:00'), lessonTypeId: 2 }],
      ['admin GET /students/5/licenses/1/progress'],
    ],
    [
      { ...general, normalLessonDuration: 90 },
      { practiceNormalsIs: 1, practiceOverlandsIs: 2 },
    ],
    [
      { ...general, specialLessonDuration: 30 },
      { practiceNormalsIs: 2, practiceOverlandsIs: 3 },
    ],
  ],
  [
    'missed lessons as working time',
    'admin PUT /school/settings',
    [
      [`admin ${book}`, { ...soon, ...at(0, '00:00') }],
      ['admin POST /appointments/practices/1/missed'],
      ['teacher GET /widgets/teachers-worktime/1'],
    ],
    [{ ...general, includeMissedLessonsInWorkingTime: true }, { currentWeek: 90 }],
    [general, { currentWeek: 0 }],
  ],
  [
    'notifications of the school',
    'admin PUT /notifications/school/settings',
    [[`admin ${book}`, soon], ['student5 GET /notifications']],
    [{ ...events, sendMethod: ['database'] }, { data: [{ type: 'AppointmentCreatedNotification' }] }],
    [{ ...events, sendMethod: [] }, { data: [] }],
  ],
  [
    'own notifications',
    'student5 PUT /notifications/user/100005/settings',
    [[`admin ${book}`, soon], ['student5 GET /notifications']],
    [{ ...events, sendMethod: ['database'] }, { data: [{ type: 'AppointmentCreatedNotification' }] }],
    [{ ...events, sendMethod: [] }, { data: [] }],
  ],
  [
    'welcome message',
    'admin POST /school/custom_messages/update',
    [['admin POST /students', student], ['admin GET /local/mails']],
    [{ welcomeTitle: 'Moin', welcomeText: 'Los!' }, [{ subject: 'Moin', text: 'Los!' }]],
    [{ welcomeTitle: '', welcomeText: '' }, [{ subject: 'Willkommen!' }]],
  ],
  [
    'reservations of vehicles',
    'admin PATCH /school/settings/vehicle-reservations',
    [['admin POST /vehicles/1/reservations', reservation]],
    [{ status: true }, 200],
    [{ status: false }, 403],
  ],
  [
    'how far ahead students book',
    'teacher PUT /teacher/settings/booking-limits',
    [[`student5 ${book}`, { ...soon, ...at(20) }]],
    [{ bookingLimitMax: 2 }, 422],
    [{ bookingLimitMax: 0 }, 200],
  ],
  [
    'lessons without a confirmation',
    'teacher PUT /teacher/settings/preferences',
    [[`student5 ${book}`, soon]],
    [{ ...preferences, studentCanCreatePractice: true }, { items: [{ status: 'ACCEPTED' }] }],
    [{ ...preferences, studentCanCreatePractice: false }, { items: [{ status: 'REQUESTED' }] }],
    [onlyPlaceholders, 422],
  ],
  [
    'taken times',
    'teacher PUT /teacher/settings/preferences',
    [[`admin ${book}`, { ...soon, studentsIds: [10] }], ['student5 GET /calendar']],
    [{ ...onlyPlaceholders, showStudentsAllTeachersEvents: true }, [{ studentId: null }]],
    [{ ...onlyPlaceholders, showStudentsAllTeachersEvents: false }, []],
  ],
  [
    'automatic placeholders',
    'teacher PUT /teacher/settings/preferences',
    [[`admin ${book}`, soon], ['admin DELETE /appointments/practices/1']],
    [{ ...preferences, automaticPlaceholder: true }, { created: [{ type: 'PLACEHOLDER' }] }],
    [{ ...preferences, automaticPlaceholder: false }, { created: [] }],
  ],
  [
    'no placeholder for a request that was taken back',
    'teacher PUT /teacher/settings/preferences',
    [[`student5 ${book}`, soon], ['student5 DELETE /appointments/practices/1/decline']],
    [{ ...preferences, automaticPlaceholder: true }, { created: [] }],
  ],
])('what is set holds: %s', async (school, setting, then, ...answers) => {
  // Student 5 has some money and no progress, so lessons are counted from zero; student 10 has
  // nothing, which the row about booking without credit needs.
  const users = { student5: { balance: 100, progress: [] }, student10: { balance: 0 } }
  for (const [set, expected] of answers) {
    // Each value of a setting starts from a fresh school with an empty calendar. Therefore the
    // first booking has id 1, on which paths such as `/appointments/practices/1` rest.
    await ask('POST', '/local/school', { school, body: { isCalendarEmpty: true, users } })
    const given = []
    // The setting itself is sent as the first request, and the row's steps follow in their order.
    for (const [request, body] of [[setting, set] as const, ...then]) {
      const [name = '', method = '', path = ''] = request.split(' ')
      given.push(await ask(method, path, { as: await signIn(name, school), school, body }))
    }
    // `pop` takes the last answer off the list, which leaves the preparations.
    const last = given.pop()
    // They have to succeed, or else a failed preparation could pass for the refusal that a row
    // expects at the end.
    expect(given.filter(({ status }) => status !== 200)).toEqual([])
    // A number is compared with the status. Anything else has to be contained in the data, where
    // further fields may stand.
    expect(last).toMatchObject(typeof expected === 'number' ? { status: expected } : { data: expected })
  }
})

test('whatever moves money, the history adds up to the balance', async () => {
  const school = 'ledger'
  await ask('POST', '/local/school', {
    school,
    body: { users: { teacher: { studentCanCreatePractice: false, bookingLimitMax: 0 } } },
  })
  const [admin, student] = [await signIn('admin', school), await signIn('student5', school)]
  // Sent by the administrator unless another token is given. The status is dropped, since this
  // test reads the outcome from the balances.
  const send = async <Data = object>(method: string, path: string, body?: object, as = admin) =>
    (await ask(method, path, { as, school, body })).data as Data
  const lesson = { start: '2058-03-05 10:00:00', duration: 90, teacherId: 1, licenseId: 1, lessonTypeId: 1 }
  const book = async (fields: object, as?: string) =>
    (await send<{ items: { id: number }[] }>('POST', '/appointments/practices', { ...lesson, ...fields }, as))
      .items[0]!

  // Holds for every student and not just the one under test, so money booked to the wrong person
  // is found too.
  const agree = async () => {
    type Owner = { id: number; balance: number; oldSystemBalance: number | null }
    for (const one of await send<Owner[]>('GET', '/students')) {
      const history = await send<{ moneyAmount: number }[]>('GET', `/students/${one.id}/history`)
      const moved = history.reduce((sum, { moneyAmount }) => sum + moneyAmount, 0)
      // A balance taken over from an old system has no entry in the history and is added; null
      // counts as 0. The sums are fractions, so they are compared closely rather than exactly.
      expect(moved + (one.oldSystemBalance ?? 0)).toBeCloseTo(one.balance, 5)
    }
  }
  const balanceOf = async () => {
    type Balance = { totalBalance: number; availableBalance: number }
    const { totalBalance, availableBalance } = await send<Balance>('GET', '/students/5/practice-requests')
    return [totalBalance, availableBalance] as const
  }
  await agree()
  await ask('PATCH', '/local/school', { school, body: { users: { student5: { balance: 200 } } } })
  // The sample may already hold open requests, each of which blocks 50. With 100 available out of
  // 200, this gives 2.
  const requestsBefore = (200 - (await balanceOf())[1]) / 50

  // A request blocks the school's limit and costs nothing yet; confirmed, it costs its price.
  const { id } = await book({ studentsIds: [5] }, student)
  // The total stays and one more request is held back: without earlier ones, 150 are available.
  expect(await balanceOf()).toEqual([200, 200 - 50 * (requestsBefore + 1)])
  // Requests that are open already follow a changed limit. With a single one, 140 are available at
  // 60 and 150 again at 50, the amount that the next lines count with.
  for (const balanceLimitAmount of [60, 50]) {
    await send('PUT', '/school/settings/education', { balanceLimitAmount, isBalanceLimitEnabled: true })
    expect(await balanceOf()).toEqual([200, 200 - balanceLimitAmount * (requestsBefore + 1)])
  }
  await send('PUT', `/appointments/practices/${id}/confirm`, { ...lesson, studentsIds: [5] })
  // The 90 minutes cost 130, so 200 becomes 70, and the confirmed lesson blocks nothing any more.
  expect(await balanceOf()).toEqual([70, 70 - 50 * requestsBefore])

  // Shortened, given to another student, and deleted.
  await send('PUT', `/appointments/practices/${id}`, { ...lesson, duration: 45, studentsIds: [5] })
  // Half the time costs half the price: 200 less 65. The difference to the 130 paid before has to
  // come back.
  expect((await balanceOf())[0]).toBe(135)
  await send('PUT', `/appointments/practices/${id}`, { ...lesson, studentsIds: [6] })
  // Student 6 pays now, so student 5 is back at the full amount.
  expect((await balanceOf())[0]).toBe(200)
  await send('DELETE', `/appointments/practices/${id}`)

  // Missed and refunded in part.
  const missed = await book({ start: '2020-03-05 10:00:00', studentsIds: [5] })
  await send('POST', `/appointments/practices/${missed.id}/missed`)
  await send('POST', `/appointments/practices/${missed.id}/refund`, { amount: 32.5 })
  // 200 less 130 for the lesson, plus the 32.5 refunded. That it was missed changes nothing about
  // the price.
  expect((await balanceOf())[0]).toBe(102.5)

  // Archived and restored, and a cheaper one at an early hour.
  await send('DELETE', `/appointments/practices/${missed.id}`)
  // Gives back the 97.5 still paid, and not the full 130, which would repay the refunded part
  // twice.
  expect((await balanceOf())[0]).toBe(200)
  await send('POST', `/appointments/practices/${missed.id}/restore`)
  // Restoring brings back the charge together with its refund.
  expect((await balanceOf())[0]).toBe(102.5)
  const early = await book({ start: '2058-03-05 06:30:00', studentsIds: [5] })
  // At half past six the lesson costs 115 instead of 130: 102.5 less 115.
  expect((await balanceOf())[0]).toBe(-12.5)
  // Leaves 102.5 again, where the next sums begin.
  await send('DELETE', `/appointments/practices/${early.id}`)

  // A missed lesson may be billed again and again, the basic amount once.
  const withdrawal = { type: 'manual_withdrawn', licenseId: 4, productType: 'one-time-product' }
  const bill = (productId: number, amount: number) =>
    send('PUT', '/students/5/update-manual-balance', { ...withdrawal, productId, amount })
  // 102.5 less 65 is 37.5, and less 65 once more is -27.5: product 4 may be booked repeatedly.
  for (const balance of [37.5, -27.5]) expect(await bill(4, 65)).toMatchObject({ balance })
  // -27.5 less 190.5 gives -218. The second attempt is refused and leaves the balance there.
  expect(await bill(2, 190.5)).toMatchObject({ balance: -218, history: { action: 'basic_amount_bought' } })
  expect(await bill(2, 190.5)).toMatchObject({ errors: { oneTimeProductId: [expect.any(String)] } })

  // Paid by an impatient hand, and captured again after a lost answer: each is booked once, and so is the bonus.
  await send('PATCH', '/school/settings/payment-bonus', { status: true })
  const { url } = await send<{ url: string }>('POST', '/checkout-session', { amount: 50 }, student)
  // Sends the form of the payment page as a browser would, with the cookie but without a token.
  // The redirect is not followed, so that its target can be read.
  const pay = () =>
    fetch(url, {
      method: 'POST',
      headers: { cookie: `school=${school}` },
      body: new URLSearchParams({ choice: 'pay' }),
      redirect: 'manual',
    })
  expect((await pay()).headers.get('location')).toBe('/payment-succeeded?platform=web')
  // The second press on the button; the sum at the end shows that it adds nothing.
  await pay()
  const intent = { amount: 1038, student: 5 }
  const { client_secret } = await send<{ client_secret: string }>('POST', '/terminal/payment-intent', intent)
  // The secret consists of the id of the payment, `_secret_` and a rest, and capturing takes the
  // id alone.
  const [payment_intent_id] = client_secret.split('_secret_')
  for (let times = 0; times < 2; times++)
    await send('POST', '/terminal/capture-payment-intent', { payment_intent_id })
  // -218 plus the 50 paid online and the 1038 from the terminal makes 870; the other 100 are the
  // bonus. A payment or bonus booked twice would show here.
  expect((await balanceOf())[0]).toBe(970)
  // Once more at the end, when bookings, refunds, withdrawals and payments have all left their
  // entries.
  await agree()
})

test('weeks later a scheduled price list holds, and what was worked is what the calendar says', async () => {
  const school = 'weeks'
  // The other list holds from a week ahead, so it lies between now and the later look at 21 days.
  const users = { student5: { scheduledPriceCategory: { id: 2, scheduledFrom: day(7) } } }
  await ask('POST', '/local/school', { school, body: { users } })
  const as = await signIn('admin', school)
  // The month of yesterday, so that the figures cover at least one day that has passed, even on
  // the first of a month.
  const [year, month] = day(-1).split('-')
  const read = async (path: string) => (await ask('GET', path, { as, school })).data as object
  const worked = () => read(`/teachers/1/worked-time?year=${year}&month=${Number(month)}`)
  const before = await worked()
  expect(await read('/students/5')).toMatchObject({ priceCategoryId: 1 })
  // The service runs in this same process and sees the moved date too. Timers stay real, or the
  // requests could hang.
  vi.useFakeTimers({ toFake: ['Date'], now: addDays(new Date(), 21) })
  try {
    // Reading the same month again three weeks later may not change what was worked in it.
    expect(await worked()).toMatchObject(before)
    // Nobody has asked for the switch: it shows on reading, and the plan is cleared once it has
    // been carried out.
    expect(await read('/students/5')).toMatchObject({ priceCategoryId: 2, scheduledPriceCategory: null })
  } finally {
    // Stands in `finally`, so that a failed check does not leave later tests three weeks ahead.
    vi.useRealTimers()
  }
})

test('who is concerned is notified, but not who has caused it', async () => {
  const school = 'news'
  const users = {
    teacher: { studentCanCreatePractice: false, bookingLimitMax: 0 },
    student5: { balance: 500 },
  }
  await ask('POST', '/local/school', { school, body: { isCalendarEmpty: true, users } })
  const names = ['admin', 'admin2', 'teacher', 'student5', 'student10'] as const
  const tokens = new Map<string, string>()
  // The tokens are fetched once, because every look at the news asks for all five users.
  for (const name of names) tokens.set(name, await signIn(name, school))
  const send = async <Data = { id: number }>(name: string, method: string, path: string, body?: object) => {
    const { status, data } = await ask(method, path, { as: tokens.get(name), school, body })
    // Each step has to succeed, as a refused one would look like a notification that was not sent.
    // The data goes into the message to show why.
    expect(status, JSON.stringify(data)).toBe(200)
    return data as Data
  }
  /** What has come since the last look. */
  async function news() {
    const found: Record<string, string> = {}
    for (const name of names) {
      const { data } = await send<{ data: { type: string }[] }>(name, 'GET', '/notifications')
      // Users without news are left out, so `toEqual` on the result also proves who heard nothing.
      // Several notifications are joined by commas.
      if (data.length) found[name] = data.map(({ type }) => type.replace('Notification', '')).join()
      // Clears the list for the next look; without it, older notifications would be counted again.
      await send(name, 'PUT', '/notifications/mark-as-read', {})
    }
    return found
  }
  // Takes away what the sample brings along, before the first step.
  await news()

  const drive = { duration: 45, teacherId: 1, licenseId: 1, lessonTypeId: 1 }
  const lesson = { ...drive, start: '2058-03-05 10:00:00', studentsIds: [5] }
  const book = async (name: string, type: string, fields: object) =>
    (await send<{ items: { id: number }[] }>(name, 'POST', `/appointments/${type}`, fields)).items[0]!.id
  const id = await book('admin', 'practices', lesson)
  expect(await news()).toEqual({ teacher: 'AppointmentCreated', student5: 'AppointmentCreated' })
  // The lesson passes to another student: for one it is gone, for the other it is new. The teacher
  // has done this and hears nothing.
  await send('teacher', 'PUT', `/appointments/practices/${id}`, { ...lesson, studentsIds: [10] })
  expect(await news()).toEqual({ student5: 'AppointmentDeleted', student10: 'AppointmentCreated' })
  // A move changes the time alone, so those who take part hear of an update; student 5 no longer
  // belongs to them.
  await send('admin', 'PUT', `/appointments/${id}/drag-n-drop`, { start: '2058-03-05 12:00:00' })
  expect(await news()).toEqual({ teacher: 'AppointmentUpdated', student10: 'AppointmentUpdated' })

  // Students may only ask in this school, so this is a request, and the teacher is the one to
  // decide on it.
  const requested = await book('student5', 'practices', lesson)
  expect(await news()).toEqual({ teacher: 'PracticeRequested' })
  await send('teacher', 'DELETE', `/appointments/practices/${requested}/decline`)
  expect(await news()).toEqual({ student5: 'PracticeDeclined' })

  // Two ask for the same time, and one gets it.
  const slot = {
    ...drive,
    start: '2058-03-06 10:00:00',
    allowedLicenses: [1],
    hasMultipleRequestsAllowed: true,
  }
  // With no licences to notify, offering the slot announces it to nobody, and the next look shows
  // the requests alone.
  const open = await book('teacher', 'placeholders', { ...slot, notificationLicenses: [] })
  for (const name of ['student5', 'student10'])
    await send(name, 'POST', `/appointments/placeholders/${open}/request`, { licenseId: 1 })
  expect(await news()).toEqual({ teacher: 'PlaceholderRequested,PlaceholderRequested' })
  // Confirming one student settles the slot, and the other is declined without a request of its
  // own.
  await send('teacher', 'PUT', `/appointments/placeholders/${open}/confirm`, { ...slot, studentsIds: [5] })
  expect(await news()).toEqual({ student5: 'PlaceholderConfirmed', student10: 'PlaceholderDeclined' })

  const theory = {
    ...drive,
    start: '2058-03-07 19:00:00',
    lessonTypeId: 11,
    allowedLicenses: [1],
    studentsIds: [],
  }
  const joined = await book('teacher', 'theories', theory)
  await send('student5', 'POST', `/appointments/theories/${joined}/subscribe`, {})
  const added = 'TheoryParticipantAdded'
  // Both administrators and the teacher hear that somebody joined, while the student who did it
  // does not.
  expect(await news()).toEqual({ admin: added, admin2: added, teacher: added })

  await send('admin', 'PUT', '/students/5/update-manual-balance', { type: 'manual_funded', amount: 20 })
  expect(await news()).toEqual({ student5: 'StudentBalanceUpdated' })
  const { url } = await send<{ url: string }>('student5', 'POST', '/checkout-session', { amount: 50 })
  const body = new URLSearchParams({ choice: 'pay' })
  // The payment page gets no token. So the student hears of the new balance as well, though the
  // money came from the same hand.
  await fetch(url, { method: 'POST', headers: { cookie: `school=${school}` }, body, redirect: 'manual' })
  const paid = 'StudentReplenishedBalance'
  expect(await news()).toEqual({ admin: paid, admin2: paid, student5: 'StudentBalanceUpdated' })
})

/**
 * Signs in and opens a real Pusher client against the local server. All who connect this way are
 * in the school without a name.
 */
async function connect(username: string) {
  const authorization = `Bearer ${await signIn(username)}`
  const pusher = new Pusher('local', {
    cluster: '',
    wsHost: 'localhost',
    wsPort: Number(new URL(origin).port),
    forceTLS: false,
    enabledTransports: ['ws'],
    enableStats: false,
    channelAuthorization: {
      transport: 'ajax',
      endpoint: `${origin}/broadcasting/auth`,
      headers: { authorization },
    },
  })
  // Turns the two events of a subscription into a promise. A refusal rejects it with the error,
  // whose status the tests read.
  const join = (name: string) =>
    new Promise<PresenceChannel>((resolve, reject) => {
      const channel = pusher.subscribe(name) as PresenceChannel
      channel.bind('pusher:subscription_succeeded', () => resolve(channel))
      channel.bind('pusher:subscription_error', reject)
    })
  // Cuts `Bearer ` off again, for callers that need the bare token.
  return { pusher, join, token: authorization.slice(7) }
}

test('users hear what concerns them, and see each other come and go', async () => {
  const [admin, student] = [await connect('admin'), await connect('student')]
  // The first channel is not open to students, and the second belongs to another user.
  await expect(student.join('private-school-private-channel.1')).rejects.toMatchObject({ status: 403 })
  await expect(student.join('private-user.1')).rejects.toMatchObject({ status: 403 })

  // The administrator joins first, to be there when the student comes and goes.
  const [mine, theirs] = [await admin.join('presence-school-channel.1'), vi.fn()]
  mine.bind('pusher:member_removed', theirs)
  const seen = await student.join('presence-school-channel.1')
  // Members are listed by user id: 1 is the administrator, 3 the student.
  expect(Object.keys(seen.members.members as object)).toEqual(['1', '3'])

  const [told, whispered] = [vi.fn(), vi.fn()]
  // Events from the service carry the `App\Events` prefix, which the broadcast below leaves out.
  // Names that begin with `client-` go from one client to another.
  seen.bind('App\\Events\\StudentBalanceUpdated', told).bind('client-typing', whispered)
  const body = { channel: 'school-channel.1', event: 'StudentBalanceUpdated', data: { balance: 5 } }
  // The answer counts the connections that were reached, here both members of the channel.
  expect((await ask('POST', '/local/broadcast', { body })).data).toBe(2)
  mine.trigger('client-typing', { by: 1 })
  // Events arrive after the call has returned, so the test looks again until it is there.
  await vi.waitFor(() => expect(whispered.mock.lastCall?.[0]).toEqual({ by: 1 }))
  // Needs no waiting: the broadcast was sent earlier over the same connection, so it came before
  // the typing.
  expect(told.mock.lastCall?.[0]).toEqual({ balance: 5 })

  // Leaving takes nothing but a lost connection; the administrator still has to be told who went.
  student.pusher.disconnect()
  await vi.waitFor(() => expect(theirs.mock.lastCall?.[0]).toMatchObject({ id: 3 }))
  admin.pusher.disconnect()
})

test('the device that caused an event is left out, the other one hears it', async () => {
  // Two connections of the same user, told apart by their sockets.
  const [phone, tablet] = [await connect('parent'), await connect('parent')]
  const heard: string[] = []
  for (const [name, { join }] of Object.entries({ phone, tablet }))
    (await join('private-user.4')).bind('App\\Events\\ChildAccountLinked', () => heard.push(name))
  const { data: code } = await ask('GET', '/account-linking-code', { as: phone.token })
  // Names the connection to leave out. The request comes from another user, so the socket id alone
  // decides who is skipped.
  const headers = { 'x-socket-id': phone.pusher.connection.socket_id }
  const link = async () => ask('POST', '/eltern', { as: await signIn('student'), headers, body: code })
  // The calls run one after the other, and the code serves once: the second attempt is refused.
  expect([(await link()).status, (await link()).status]).toEqual([200, 422])
  // The phone listens to the same channel, so its absence from the list shows that it was passed
  // over.
  await vi.waitFor(() => expect(heard).toEqual(['tablet']))
  for (const { pusher } of [phone, tablet]) pusher.disconnect()
})
