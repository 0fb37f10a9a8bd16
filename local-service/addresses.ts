import { add, find, form, only, Refusal, remove, require, text, type Answers, type Request } from './answers'
import { meetingPlaces, offices, type Place } from './reference-data'
import type { School } from './school'

/** An office with the people who belong to it. */
function recordOf({ students, teachers }: School, office: Place) {
  const isHere = (one: { officeId: number | null; deletedAt: string | null }) =>
    one.officeId === office.id && !one.deletedAt
  const [learners, instructors] = [students.filter(isHere), teachers.filter(isHere)]
  return {
    ...office,
    studentsIds: learners.map(({ id }) => id),
    nrOfActiveStudents: learners.filter(({ active }) => active).length,
    teachersIds: instructors.map(({ id }) => id),
    nrOfActiveTeachers: instructors.filter(({ active }) => active).length,
  }
}

export const officeRecords = (school: School) => offices(school).map((office) => recordOf(school, office))

/** The offices as forms offer them. */
export const officeChoices = (school: School) =>
  offices(school).map(({ id, street, houseNr, postcode, city }) => ({
    id,
    address: `${[street, houseNr].filter(Boolean).join(' ')}, ${postcode} ${city}`,
  }))

/** What a form says of an office or a meeting place. Not every house has a number. */
function read({ body }: Request) {
  require(body, 'name', 'street', 'postcode', 'city')
  const sent = form(body, { name: text, street: text, houseNr: text, postcode: text, city: text })
  return { ...sent, name: sent.name! }
}

/** What the address search knows. */
const streets = [
  ['Elbchaussee', '22765', 'Hamburg'],
  ['Hafenstraße', '20359', 'Hamburg'],
  ['Hauptstraße', '10827', 'Berlin'],
  ['Hauptstraße', '69117', 'Heidelberg'],
  ['Kurfürstendamm', '10719', 'Berlin'],
  ['Leopoldstraße', '80802', 'München'],
  ['Mönckebergstraße', '20095', 'Hamburg'],
] as const

/** Every street has every number. A city alone is found, too. */
function search(query: string) {
  const words = query
    .toLowerCase()
    .split(/[\s,]+/)
    .filter(Boolean)
  const housenumber = words.find((word) => /^\d{1,3}[a-z]?$/.test(word))
  const sought = words.filter((word) => word !== housenumber)
  if (!sought.length) return []
  const isSought = (name: string) => sought.every((word) => name.toLowerCase().includes(word))
  const cities = [...new Set(streets.map(([, , city]) => city))].filter(isSought)
  return [
    ...cities.map((city) => ({
      plus_code: city,
      type: 'city',
      address_line1: city,
      address_line2: 'Deutschland',
      city,
    })),
    ...streets
      .filter((names) => isSought(names.join(' ')))
      .map(([street, postcode, city]) => ({
        plus_code: `${street} ${housenumber} ${city}`,
        type: housenumber ? 'building' : 'street',
        address_line1: [street, housenumber].filter(Boolean).join(' '),
        address_line2: `${postcode} ${city}, Deutschland`,
        street,
        housenumber,
        postcode,
        city,
      })),
  ]
}

export const addresses: Answers = {
  'GET /offices': ({ school }) => officeRecords(school),

  ...only(['school-administrator', 'teacher'], {
    'POST /address-autocomplete': ({ body }) => search(String(body.query ?? '')),
  }),

  ...only(['school-administrator'], {
    'GET /offices/:id': ({ school, params }) => recordOf(school, find(offices(school), params.id)),
    'POST /offices': (request) => recordOf(request.school, add(offices(request.school), read(request))),
    'PUT /offices/:id': (request) => {
      const office = find(offices(request.school), request.params.id)
      return recordOf(request.school, Object.assign(office, read(request)))
    },
    'DELETE /offices/:id': ({ school, params }) => {
      const office = find(offices(school), params.id)
      const { nrOfActiveStudents, nrOfActiveTeachers } = recordOf(school, office)
      if (nrOfActiveStudents + nrOfActiveTeachers)
        throw new Refusal(422, 'Zu diesem Standort gehören noch aktive Fahrschüler oder Fahrlehrer.')
      remove(offices(school), office.id)
      const people: { id: number; officeId?: number | null }[] = [
        ...school.students,
        ...school.teachers,
        ...school.administrators,
      ]
      for (const one of people) if (one.officeId === office.id) one.officeId = null
    },

    'GET /meeting-places': ({ school }) => meetingPlaces(school),
    'GET /meeting-places/:id': ({ school, params }) => find(meetingPlaces(school), params.id),
    'POST /meeting-places': (request) => add(meetingPlaces(request.school), read(request)),
    'PUT /meeting-places/:id': (request) =>
      Object.assign(find(meetingPlaces(request.school), request.params.id), read(request)),
    'DELETE /meeting-places/:id': ({ school, params }) => remove(meetingPlaces(school), params.id),
  }),
}
