import axios, { AxiosError, type AxiosRequestConfig, type AxiosResponse } from 'axios'
import { EventBus } from '@/helpers/EventBus'
import { requestQuery } from '@/helpers/query'
import { question } from '@/helpers/questions'
import { isAskedQuietly, mayHaveWorked, ServiceError, type Answer, type Refusal } from './answers'
import { apiHost, productionApiHost } from './hosts'

/** What requests take from the session, and what the session learns from refusals. The stores provide it. */
export interface Session {
  headers(): Record<string, string>
  /** Whether who has sent these headers is still the one who reads: the session may have ended, a parent turned to another child. */
  isSameReader(sent: Record<string, string>): boolean
  /** `sent` are the headers of the refused request, which may be older than the session. */
  refused(error: ServiceError, options: Pick<Options, 'isToldByCaller'>, sent: Record<string, string>): void
}

let session: Session = { headers: () => ({}), isSameReader: () => true, refused: () => {} }

export function connectSession(provided: Session) {
  session = provided
}

export function sessionHeaders() {
  return session.headers()
}

/** What an address is asked with; null is left out. */
export type Query = Record<string, unknown>

export interface Options {
  params?: Query
  /** Ask for the answer as a file. */
  responseType?: 'blob'
  signal?: AbortSignal
  /** The caller tells a refusal itself, and gets all that the service said. */
  isToldByCaller?: boolean
  /** Whether nothing, or a text such as "OK", is an answer, too. Without a word it is one to writes, but not to questions. */
  isOptional?: boolean
  /** Whom a change is about, where neither its path nor what is sent says so. */
  studentId?: number | null
}

/** For a write whose answer holds something that is needed, such as the record that was made. */
export const needsData = { isOptional: false }

type Request = AxiosRequestConfig & Options

/** Milliseconds until a request counts as never answered. Whole files may take their time on a slow line. */
function timeLimit({ data, responseType }: Request) {
  return data instanceof FormData || responseType === 'blob' ? 600_000 : 60_000
}

/** JSON, a file, or plain text. Networks with a sign-in page of their own answer in the service's place: a page is no answer. */
function parse(data: unknown): unknown {
  const isNone =
    data instanceof Blob
      ? !data.size || /^(text\/html|application\/json)/.test(data.type)
      : typeof data === 'string' && /^\s*</.test(data)
  if (isNone) throw new AxiosError('The answer is none', AxiosError.ERR_BAD_RESPONSE)
  if (typeof data !== 'string') return data
  try {
    return data === '' ? null : JSON.parse(data)
  } catch {
    return data
  }
}

async function refusalOf(response: AxiosResponse<unknown>): Promise<Refusal> {
  let data: unknown
  try {
    // A refused download brings its reasons as file content.
    data = parse(response.data instanceof Blob ? await response.data.text() : response.data)
  } catch {
    return {}
  }
  if (typeof data !== 'object' || data === null) return {}
  // What the service leaves empty, it has not said.
  return Object.fromEntries(Object.entries(data).filter(([, value]) => value !== null))
}

async function exchange<T>(base: string, config: Request, sent: Record<string, string>): Promise<Answer<T>> {
  try {
    const { status, data, headers } = await axios.request<unknown>({
      ...config,
      timeout: timeLimit(config),
      transformResponse: (body: unknown) => body,
      baseURL: base,
      headers: sent,
      paramsSerializer: requestQuery,
    })
    return { status, data: parse(data) as T, headers: headers as Record<string, string> }
  } catch (error) {
    if (error instanceof AxiosError && error.response)
      throw new ServiceError(error.response.status, await refusalOf(error.response))
    throw error
  }
}

function send<T>(base: string, config: Request, sent = session.headers()) {
  const answer = exchange<T>(base, config, sent)
  return config.method === 'get' ? question(answer) : answer
}

/** A path of these parts. Ids may come from the address of a page, so each part is encoded. */
export const requestPath = (...parts: (string | number)[]) => parts.map(encodeURIComponent).join('/')

type Send<Missing> = <T>(request: Request) => Promise<Answer<T> | Missing>

function verbs<Missing>(request: Send<Missing>) {
  const withBody =
    (method: string) =>
    <T = unknown>(url: string, body: object = {}, options: Options = {}) =>
      request<T>({ ...options, method, url, data: body })
  return {
    get: <T = unknown>(url: string, options: Options = {}) => request<T>({ ...options, method: 'get', url }),
    post: withBody('post'),
    put: withBody('put'),
    patch: withBody('patch'),
    delete: withBody('delete'),
  }
}

const client = verbs<false>(async <T>(request: Request) => {
  const { isToldByCaller = isAskedQuietly(), isOptional, studentId, ...config } = request
  const sent = session.headers()
  const isRead = config.method === 'get'
  function tellWritten(answer?: unknown) {
    const path = String(config.url).replace(/^\//, '')
    if (!isRead) EventBus.emit('written', { path, sent: config.data, answer, studentId })
  }
  try {
    const answer = await send<T>(`${apiHost()}/api/v1`, config, sent)
    if (isRead && !session.isSameReader(sent)) return false
    tellWritten(answer.data)
    const isEmpty = answer.data === null || typeof answer.data === 'string'
    return isEmpty && !(isOptional ?? !isRead) ? false : answer
  } catch (error) {
    if (error instanceof AxiosError) {
      tellWritten()
      return false
    }
    if (error instanceof ServiceError) {
      if (mayHaveWorked(error)) tellWritten()
      session.refused(error, { isToldByCaller }, sent)
    }
    throw error
  }
})

/**
 * For a request that makes something new each time it arrives. Without a clear answer it may be there all the same: `null` says
 * so, or the refusal's `mayHaveMade`, and `useSubmit` sends nothing again without a look or a question.
 */
export async function making<T>(request: Promise<Answer<T> | false>): Promise<Answer<T> | null> {
  try {
    return (await request) || null
  } catch (error) {
    if (error instanceof ServiceError) error.mayHaveMade = mayHaveWorked(error)
    throw error
  }
}

/** Version 1 of the service. A request without an answer resolves with `false`; a refusal throws a `ServiceError`. */
export const ApiClient = {
  ...client,
  /** Makes something new, see `making`. */
  post: <T = unknown>(url: string, body: object = {}, options: Options = {}) =>
    making(client.post<T>(url, body, options)),
  /** A `post` that may arrive twice: it asks, or sets something, or the service tells it from the one before. */
  call: client.post,
}

/** Version 2, for the students directory: always the production host, every failure is the caller's. */
export const ApiClientV2 = verbs<never>((config) => send(`${productionApiHost()}/api/v2`, config))
