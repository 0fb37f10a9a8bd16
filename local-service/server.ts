import type { IncomingMessage, ServerResponse } from 'node:http'
import { parse } from 'qs'
import { accountOf, accounts } from './accounts'
import { Refusal, type Answer, type Answers, type Request, type Upload } from './answers'
import { control, faultFor } from './control'
import { families } from './families'
import { notifications } from './notifications'
import { referenceData } from './reference-data'
import { registration } from './registration'
import { schoolOf, type School } from './school'
import { settings } from './settings'
import { acceptConnections, authorize } from './websocket'

export { acceptConnections }

/** Every area of the service. Addresses that nobody answers are refused with 404. */
const areas: Answers[] = [accounts, registration, families, referenceData, notifications, settings]

/** These are answered to everybody. */
const open = [
  'POST /login',
  'GET /locales',
  'POST /registration',
  'POST /elter-registration',
  'POST /password',
  'POST /password/send-reset-link',
  'GET /schools/search-by-resource-id',
]

interface Route {
  name: string
  method: string
  pattern: RegExp
  answer: Answer
}

const routes: Route[] = areas.flatMap((area) =>
  Object.entries(area).map(([name, answer]) => {
    const [method, path] = name.split(' ')
    const pattern = path.replace(/:(\w+)/g, '(?<$1>[^/]+)')
    return { name, method, pattern: new RegExp(`^${pattern}$`), answer }
  }),
)

async function read(request: IncomingMessage): Promise<Buffer> {
  const parts: Buffer[] = []
  for await (const part of request) parts.push(part as Buffer)
  return Buffer.concat(parts)
}

async function parseBody(content: Buffer, type = ''): Promise<Pick<Request, 'body' | 'files'>> {
  const files: Record<string, Upload> = {}
  if (!content.length) return { body: {}, files }
  if (type.includes('json')) return { body: JSON.parse(content.toString()) as Request['body'], files }
  if (!type.includes('multipart')) return { body: parse(content.toString()), files }
  const form = await new Response(new Uint8Array(content), { headers: { 'content-type': type } }).formData()
  const texts = new URLSearchParams()
  for (const [name, value] of form) {
    if (typeof value === 'string') texts.append(name, value)
    else {
      const data = Buffer.from(await value.arrayBuffer()).toString('base64')
      files[name] = { name: value.name, type: value.type, url: `data:${value.type};base64,${data}` }
    }
  }
  return { body: parse(texts.toString(), { arrayLimit: 1000 }), files }
}

function send(response: ServerResponse, status: number, data: unknown) {
  response.statusCode = status
  response.setHeader('content-type', 'application/json')
  response.end(JSON.stringify(data ?? null))
}

const secret = ['password', 'passwordConfirmation', 'password_confirmation', 'oldPassword']

function log(
  school: School,
  method: string,
  path: string,
  request: IncomingMessage,
  query: object,
  body: object,
) {
  const shown = Object.fromEntries(
    Object.entries(body).map(([name, value]) => [name, secret.includes(name) ? '…' : (value as unknown)]),
  )
  const entry = { method, path, query, headers: request.headers, body: shown, status: 0 }
  school.requests.push(entry)
  return entry
}

/** Answers what belongs to the service, and leaves everything else to the server of the program. */
export async function answer(request: IncomingMessage, response: ServerResponse, next: () => void) {
  const url = new URL(request.url ?? '/', `http://${request.headers.host ?? 'localhost'}`)
  const [, area, path] = /^\/(api\/v[12]|local|broadcasting)(\/.*)$/.exec(url.pathname) ?? []
  if (!area) return next()

  const school = schoolOf(request.headers.cookie)
  const content = await parseBody(await read(request), request.headers['content-type'])
  const query = parse(url.search, { ignoreQueryPrefix: true })
  const [, verified] = /^\/verify\/(\d+)$/.exec(path) ?? []
  if (verified) {
    // The link in the mail that confirms an address.
    const account = school.accounts.find(({ userId }) => userId === Number(verified))
    if (account) account.emailVerifiedAt = new Date().toISOString()
    response.writeHead(302, { location: '/personal-settings/profile?profile-activation=1' }).end()
    return
  }
  if (area === 'local') return send(response, 200, control(school, request.method ?? '', path, content.body))

  const method =
    (request.method === 'POST' && (content.body._method as string | undefined)) || request.method || 'GET'
  const entry = log(school, method, path, request, query, content.body)
  const fault = faultFor(school, method, path)
  if (fault?.mode === 'hang') return
  if (fault?.mode === 'drop') return request.socket.destroy()
  if (fault?.delay) await new Promise((resolve) => setTimeout(resolve, fault.delay))
  const reply = (status: number, data: unknown) => {
    entry.status = status
    send(response, status, data)
  }
  if (fault?.status) return reply(fault.status, fault.body)

  try {
    const account = accountOf(school, request.headers.authorization)
    const found = routes.find((route) => route.method === method && route.pattern.test(path))
    if (!account && !(found && open.includes(found.name))) throw new Refusal(401, 'Unauthenticated.')
    const childId = Number(request.headers['x-student-id']) || undefined
    if (childId && !account?.childrenIds?.includes(childId))
      throw new Refusal(412, 'Dieses Konto ist nicht mehr verknüpft.')
    const context: Request = {
      ...content,
      school,
      query,
      user: account!,
      studentId: childId ?? (account?.type === 'student' ? account.id : undefined),
      params: { ...found?.pattern.exec(path)?.groups },
      socketId: request.headers['x-socket-id'] as string | undefined,
      origin: url.origin,
    }
    if (area === 'broadcasting') return reply(200, authorize(context))
    if (!found) throw new Refusal(404, `${method} ${path} is not part of the local service yet.`)
    reply(200, await found.answer(context))
  } catch (error) {
    if (!(error instanceof Refusal)) {
      console.error(error)
      return reply(500, { message: 'Der Dienst hat einen Fehler gemacht.' })
    }
    reply(error.status, { message: error.message, errors: error.errors, ...error.more })
  }
}
