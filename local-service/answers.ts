import { isValid, parseISO } from 'date-fns'
import type { UserType } from '../src/services/UserApi'
import type { Account } from './people'
import type { School } from './school'

type Fields = Record<string, unknown>

export interface Upload {
  name: string
  type: string
  /** The file as a data URL, as records keep pictures. */
  url: string
}

/** What an answer may use: the school, who asks, and what was sent. */
export interface Request {
  school: School
  /** The signed-in user; open addresses have none and must not read it. */
  user: Account
  /** What the session of this device is known by. */
  token: string
  /** The student that the user is, or whose parent acts for the child. */
  studentId: number | undefined
  params: Record<string, string>
  query: Fields
  /** JSON or a form, with its nested fields; files stand among them as `Upload`. */
  body: Fields
  /** Where the program is, for links in mails. */
  origin: string
}

export type Answer = (request: Request) => unknown

/** Answers by method and path, such as "GET /students/:id". What they give is sent as JSON, unless it is a `Reply`. */
export type Answers = Record<string, Answer>

/** A file, a page of an outside provider, or the way to another page. */
export class Reply {
  constructor(
    readonly content: string | Buffer,
    readonly headers: Record<string, string>,
    readonly status = 200,
  ) {}
}

export const redirect = (location: string) => new Reply('', { location }, 302)

/** A refusal as the service words it: a message, and texts by field. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    message: string,
    readonly errors: Record<string, string[]> = {},
    readonly more: object = {},
  ) {
    super(message)
  }
}

// Functions in this form tell the compiler what holds after them: `if (!name) refuse(…)` leaves a name.

export function refuse(errors: Record<string, string>, more?: object): never {
  const texts = Object.fromEntries(Object.entries(errors).map(([field, text]) => [field, [text]]))
  throw new Refusal(422, Object.values(errors)[0] ?? '', texts, more)
}

export function notFound(): never {
  throw new Refusal(404, 'Der Eintrag wurde nicht gefunden.')
}

export function forbid(message = 'Dazu haben Sie keine Berechtigung.'): never {
  throw new Refusal(403, message)
}

/** What stands at a field that was left empty. */
export const missing = 'Dieses Feld muss ausgefüllt sein.'

/** Field errors for everything that was left empty. */
export function require(body: Fields, ...fields: string[]) {
  const empty = fields.filter((field) => !body[field])
  if (empty.length) refuse(Object.fromEntries(empty.map((field) => [field, missing])))
}

/** Closes answers to all but these types of user. A parent acting for a child counts as a student too. */
export function only(types: readonly UserType[], answers: Answers): Answers {
  const close =
    (answer: Answer): Answer =>
    (request) => {
      const { type } = request.user
      const actsAsStudent = request.studentId !== undefined && types.includes('student')
      if (!types.includes(type) && !actsAsStudent) forbid()
      return answer(request)
    }
  return Object.fromEntries(Object.entries(answers).map(([name, answer]) => [name, close(answer)]))
}

export const isStaff = ({ user }: Request) => user.type === 'school-administrator' || user.type === 'teacher'

/** Staff act for every student, others for themselves or the child that they are chosen for. */
export const ofStudents = (answers: Answers): Answers =>
  Object.fromEntries(
    Object.entries(answers).map(([name, answer]): [string, Answer] => [
      name,
      (request) => {
        if (!isStaff(request) && request.studentId !== Number(request.params.id)) forbid()
        return answer(request)
      },
    ]),
  )

const allRecords: ((school: School) => unknown)[] = []

/**
 * What an area keeps for each school. It is made as the school begins, after what it builds on: of what is entered later, it
 * holds nothing that nobody has entered.
 */
export function records<Kept>(seed: (school: School) => Kept): (school: School) => Kept {
  const read = (school: School) => {
    if (!school.records.has(seed)) school.records.set(seed, seed(school))
    return school.records.get(seed) as Kept
  }
  allRecords.push(read)
  return read
}

export function beginRecords(school: School) {
  for (const read of allRecords) read(school)
}

/** The same for what its people enter: a school that begins in earnest has none of it. */
export const samples = <Item>(seed: (school: School) => Item[]) =>
  records((school) => (school.hasSamples ? seed(school) : []))

/** The record with this id, or a refusal. */
export function find<Item extends { id: unknown }>(items: readonly Item[], id: unknown): Item {
  return items.find((item) => String(item.id) === String(id)) ?? notFound()
}

/** Stores a new record under the next free id. */
export function add<Item extends { id: number }>(items: Item[], fields: Omit<Item, 'id'>): Item {
  const item = { ...fields, id: items.reduce((highest, { id }) => Math.max(highest, id), 0) + 1 } as Item
  items.push(item)
  return item
}

export function remove<Item extends { id: unknown }>(items: Item[], id: unknown): void {
  items.splice(items.indexOf(find(items, id)), 1)
}

/** One page of a list, in the form in which all lists come. `shown` makes of an item what is sent. */
export function page<Item>(
  items: readonly Item[],
  { page = 1, perPage = 15 }: Fields,
  shown: (item: Item) => unknown = (item) => item,
) {
  const [size, currentPage] = [Number(perPage), Number(page)]
  const from = (currentPage - 1) * size
  const data = items.slice(from, from + size).map(shown)
  const lastPage = Math.max(1, Math.ceil(items.length / size))
  return {
    data,
    pagination: {
      currentPage,
      lastPage,
      total: items.length,
      from: data.length && from + 1,
      to: from + data.length,
    },
  }
}

type Kind<Value> = (sent: unknown) => Value

const isEmpty = (sent: unknown) => sent === undefined || sent === null || sent === ''

export const text: Kind<string | null> = (sent) => (isEmpty(sent) ? null : String(sent))
export const number: Kind<number | null> = (sent) => (isEmpty(sent) ? null : Number(sent))
/** A day or a moment. What is none counts as left out. */
export const date: Kind<string | null> = (sent) => (isValid(parseISO(String(sent))) ? String(sent) : null)
export const flag: Kind<boolean> = (sent) => sent === true || sent === 'true' || sent === '1'
/** What is sent once stands for a list of one. */
export const list =
  <Value>(kind: Kind<Value>): Kind<Value[]> =>
  (sent) =>
    isEmpty(sent) ? [] : [sent].flat().map((one) => kind(one))
export const file: Kind<string | undefined> = (sent) => (sent as Upload | undefined)?.url

/** Whether a filter lets through what has one of these values. One that names nothing lets everything through. */
export function isChosen(filter: unknown, ...values: unknown[]) {
  const chosen = list(String)(filter)
  return !chosen.length || values.some((value) => chosen.includes(String(value)))
}

/**
 * The fields of a form in their own kinds, though forms carry texts alone: `form(body, { name: text, licensesIds:
 * list(number), photo: file })`. Forms leave out what is empty, so a missing field empties the stored one; a missing file
 * keeps it.
 */
export function form<Kinds extends Record<string, Kind<unknown>>>(sent: unknown, kinds: Kinds) {
  const body = (sent ?? {}) as Fields
  const entries = Object.entries(kinds).map(([name, kind]) => [name, kind(body[name])] as const)
  return Object.fromEntries(entries.filter(([, value]) => value !== undefined)) as {
    [Name in keyof Kinds]: ReturnType<Kinds[Name]>
  }
}

const ofPerson: Record<string, Kind<unknown>> = { avatar: file, birthDate: date }

/** What a form says of a person: texts, a picture and the date of birth. */
export const personForm = (body: Fields, fields: readonly string[]) =>
  form(body, Object.fromEntries(fields.map((field) => [field, ofPerson[field] ?? text])))
