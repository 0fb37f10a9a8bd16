/*
 * Gives administrators the student directory as a tree of groups, along with the choices for its
 * filters. A request is first narrowed by found, then groupedBy puts each student under the names
 * that the chosen group type returns, and inOrder sorts the levels. The filters build on those of
 * the paged list, with a few added or replaced here.
 */
import { list, only, type Request } from './answers'
import { allAppointments, idsOf } from './appointments'
import { day } from './dates'
import { alphabet, type Student } from './people'
import { licenses, offices, priceLists } from './reference-data'
import { conditions, nameOf } from './students'
import { notes } from './student-notes'
import type { School } from './school'

type Named = { id: number; name: string }

/** What the directory finds in other ways than the paged list. */
const own: typeof conditions = {
  ...conditions,
  gender: ({ gender }, [chosen]) => gender === chosen,
  // Also looks through the notes about the student. The line breaks between the values keep a term
  // from matching across the end of one and the start of the next.
  search: (student, [sought = ''], { school }) => {
    const { id, fullName, username, email, city, street, postcode } = student
    const written = notes(school).flatMap((note) => (note.studentId === id ? note.text : []))
    return [fullName, nameOf(student), email, id, username, city, street, postcode, ...written]
      .join('\n')
      .toLowerCase()
      .includes(sought.trim().toLowerCase())
  },
}

/** Who had an appointment in the last days. */
function busyIds({ school, query }: Pick<Request, 'school' | 'query'>) {
  // Compared as text, a day without a time lies before every time on that day. With 7 days on 10
  // May, a start on 3 May at 09:00 still counts, and so does all of today, but nothing from 11 May
  // on.
  const [from, to] = [day(-Number(query.noAppointmentsRange ?? 7)), day(1)]
  const recent = allAppointments(school).filter(
    ({ start, deletedAt }) => !deletedAt && start > from && start < to,
  )
  return new Set(recent.flatMap(idsOf))
}

/** Whom the directory shows for a query. */
export function found(request: Pick<Request, 'school' | 'query'>) {
  // Taken out of the query because the shared conditions have a filter of the same name, which
  // would drop everyone with any undeleted appointment instead of those in the range.
  const { withoutAppointments, ...query } = request.query
  const busy = withoutAppointments ? busyIds(request) : new Set<number>()
  const applied = Object.keys(own).filter((name) => list(String)(query[name]).length)
  // The filter makes a new array, so sorting leaves the school's own order alone.
  return request.school.students
    .filter(({ id, deletedAt }) => !deletedAt && !busy.has(id))
    .filter((student) => applied.every((name) => own[name]!(student, list(String)(query[name]), request)))
    .sort((one, other) => alphabet.compare(nameOf(one), nameOf(other)))
}

const months = Array.from({ length: 12 }, (_, month) =>
  new Date(2000, month).toLocaleDateString('de', { month: 'long' }),
)

/**
 * The result follows the order of the items, not of the ids. Ids without an item, null among them,
 * give no name.
 */
const namesOf = (items: readonly Named[], ids: (number | null)[]) =>
  items.filter(({ id }) => ids.includes(id)).map(({ name }) => name)

/** A student stands in every group that this names; two names are a group and a group in it. */
const groupTypes: Record<
  string,
  { text: string; groupsOf: (student: Student, school: School) => string[][] }
> = {
  teacher: {
    text: 'Fahrlehrer',
    groupsOf: ({ teachersIds }, { teachers }) =>
      namesOf(
        teachers.map(({ id, fullName }) => ({ id, name: fullName })),
        teachersIds,
      ).map((name) => [name]),
  },
  license: {
    text: 'Klasse',
    groupsOf: ({ licensesIds }, school) => namesOf(licenses(school), licensesIds).map((name) => [name]),
  },
  office: {
    text: 'Büro',
    groupsOf: ({ officeId }, school) => namesOf(offices(school), [officeId]).map((name) => [name]),
  },
  created: {
    text: 'Anmeldung',
    // A createdAt of 2024-03-15 gives 2024 and, at index 2, März: a year with a month in it.
    groupsOf: ({ createdAt }) => [[createdAt.slice(0, 4), months[Number(createdAt.slice(5, 7)) - 1]!]],
  },
}

type Groups = { [name: string]: object[] | Groups }

function groupedBy(name: string, request: Request) {
  // A missing or unknown group type falls back to teachers.
  const { groupsOf } = groupTypes[name] ?? groupTypes.teacher!
  const groups: Groups = {}
  for (const student of found(request)) {
    const { id, firstName: first_name, lastName: last_name, active } = student
    const places = groupsOf(student, request.school)
    // Students without a place, such as those without an office, are gathered under an empty name
    // instead of being lost. One name puts the student straight into that group, two names into a
    // group inside it.
    for (const [group, subgroup] of places.length ? places : [['']]) {
      const place = subgroup === undefined ? groups : ((groups[group!] ??= {}) as Groups)
      ;((place[subgroup ?? group!] ??= []) as object[]).push({ id, first_name, last_name, active })
    }
  }
  // Names that are no months all have index -1, so their difference is 0 and the alphabet decides.
  return inOrder(groups)
}

/** Names by the alphabet, and months by the calendar. */
const inOrder = (groups: Groups): Groups =>
  Object.fromEntries(
    Object.entries(groups)
      .sort(([one], [other]) => months.indexOf(one) - months.indexOf(other) || alphabet.compare(one, other))
      .map(([name, members]) => [name, Array.isArray(members) ? members : inOrder(members)]),
  )

const options = (items: readonly Named[]) => items.map(({ id, name }) => ({ text: name, value: id }))

export const studentsDirectory = only(['school-administrator'], {
  'GET /students-directory/tree-group-types': () =>
    Object.entries(groupTypes).map(([value, { text }]) => ({ text, value })),
  'GET /students-directory/filters-data': ({ school }) => ({
    priceLists: options(priceLists(school)),
    teachers: school.teachers.map(({ id, fullName }) => ({ text: fullName, value: id })),
    offices: options(offices(school)),
    licenses: options(licenses(school)),
  }),
  'GET /students-directory/students': (request) => groupedBy(String(request.query.group), request),
})
