import type { School } from './school'
import type { Account } from './accounts'

export interface Upload {
  name: string
  type: string
  /** The file as a data URL, as records keep pictures. */
  url: string
}

type Fields = Record<string, unknown>

/** What an answer may use: the school, who asks, and what was sent. */
export interface Request {
  school: School
  /** The signed-in user; open addresses have none and must not read it. */
  user: Account
  /** The student that the user is, or whose parent acts for the child. */
  studentId: number | undefined
  params: Record<string, string>
  query: Fields
  body: Fields
  files: Record<string, Upload | undefined>
  /** The connection that the request belongs to; it needs no news of what it caused itself. */
  socketId: string | undefined
  /** Where the program is, for links in mails. */
  origin: string
}

export type Answer = (request: Request) => unknown

/** Answers by method and path, such as "GET /students/:id". What they give is sent as JSON. */
export type Answers = Record<string, Answer>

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

export const refuse = (errors: Record<string, string>, more?: object): never => {
  const texts = Object.fromEntries(Object.entries(errors).map(([field, text]) => [field, [text]]))
  throw new Refusal(422, Object.values(errors)[0], texts, more)
}

export const notFound = (): never => {
  throw new Refusal(404, 'Der Eintrag wurde nicht gefunden.')
}

/** The record with this id, or a refusal. */
export function find<Item extends { id: unknown }>(items: readonly Item[], id: unknown): Item {
  return items.find((item) => String(item.id) === String(id)) ?? notFound()
}

export function remove<Item extends { id: unknown }>(items: Item[], id: unknown): void {
  items.splice(items.indexOf(find(items, id)), 1)
}

/** One page of a list, in the form in which all lists come. */
export function page<Item>(items: readonly Item[], { page = 1, perPage = 15 }: Fields) {
  const [size, currentPage] = [Number(perPage), Number(page)]
  const from = (currentPage - 1) * size
  const data = items.slice(from, from + size)
  const lastPage = Math.max(1, Math.ceil(items.length / size))
  return {
    data,
    pagination: { currentPage, lastPage, total: items.length, from: from + 1, to: from + data.length },
  }
}

/** Takes over the fields of a multipart form: one that was left out is emptied. */
export function takeOver<Item extends object>(
  item: Item,
  fields: readonly (keyof Item & string)[],
  { body, files }: Request,
) {
  for (const field of fields) {
    const file = files[field]
    if (file) Object.assign(item, { [field]: file.url })
    else if (field !== 'avatar' && field !== 'photo') Object.assign(item, { [field]: body[field] ?? null })
  }
}

/** Field errors for everything that was left empty. */
export function require(body: Fields, ...fields: string[]) {
  const missing = fields.filter((field) => !body[field])
  if (missing.length)
    refuse(Object.fromEntries(missing.map((field) => [field, 'Dieses Feld muss ausgefüllt sein.'])))
}
