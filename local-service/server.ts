import { createHash, randomUUID } from 'node:crypto'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { setTimeout as wait } from 'node:timers/promises'
import { gzipSync } from 'node:zlib'
import { parse } from 'qs'
import { accountOf, accounts, signIn } from './accounts'
import { Refusal, Reply, type Answer, type Answers, type Request, type Upload } from './answers'
import { addresses } from './addresses'
import { administrators } from './administrators'
import { appointmentChanges } from './appointment-changes'
import { appointmentRequests } from './appointment-requests'
import { appointments } from './appointments'
import { appointmentsList } from './appointments-list'
import { calendar } from './calendar'
import { control, faultFor } from './control'
import { dashboard } from './dashboard'
import { demo } from './demo'
import { educationProgress } from './education-progress'
import { examPlanning } from './exam-list'
import { lessonEvaluations } from './evaluations'
import { examNoting } from './exam-notes'
import { examStatistics } from './exam-statistics'
import { exams } from './exams'
import { families, isLinked } from './families'
import { insightsOfLicenses } from './license-insights'
import { templatesOfRequirements } from './license-requirements'
import { locales } from './locales'
import { messenger } from './messenger'
import { notifications } from './notifications'
import { travel } from './pace'
import { patchNotes, releases } from './patch-notes'
import { payments, providerPages } from './payments'
import { plainly } from './plain'
import { products } from './products'
import { bringInForce } from './products/price-lists'
import { activation, registration } from './registration'
import { schoolOf } from './school'
import { recycleBin } from './recycle-bin'
import { schoolData } from './school-data'
import { schoolSettings } from './school-settings'
import { settings } from './settings'
import { studentDocuments, uploadedFiles } from './student-documents'
import { studentProfile } from './student-profile'
import { studentFile } from './student-file'
import { studentNotes } from './student-notes'
import { students } from './students'
import { studentsDirectory } from './students-directory'
import { support, supportTeam } from './support'
import { teachers } from './teachers'
import { theory } from './theory'
import { vehicleAnswers } from './vehicles'
import { acceptConnections, actingAs, broadcasting } from './websocket'
import { workingTime } from './working-time'

export { acceptConnections }

/** These answer everybody, the others signed-in users. An address that no area answers is refused with 404. */
const openAreas: Answers[] = [
  { 'GET /locales': () => locales },
  control,
  providerPages,
  registration,
  releases,
  signIn,
  supportTeam,
  uploadedFiles,
]
const areas: Answers[] = [
  accounts,
  activation,
  addresses,
  administrators,
  appointments,
  appointmentChanges,
  appointmentRequests,
  appointmentsList,
  broadcasting,
  calendar,
  dashboard,
  demo,
  educationProgress,
  exams,
  examStatistics,
  examNoting,
  examPlanning,
  families,
  lessonEvaluations,
  insightsOfLicenses,
  templatesOfRequirements,
  messenger,
  notifications,
  patchNotes,
  ...payments,
  ...products,
  recycleBin,
  schoolData,
  schoolSettings,
  settings,
  studentDocuments,
  studentProfile,
  studentFile,
  studentNotes,
  students,
  studentsDirectory,
  support,
  teachers,
  theory,
  ...vehicleAnswers,
  workingTime,
]

interface Route {
  method: string
  path: string
  pattern: RegExp
  answer: Answer
  isOpen: boolean
}

export const routes: Route[] = [...openAreas, ...areas]
  .flatMap((area) =>
    Object.entries(area).map(([name, answer]) => {
      const [method = '', path = ''] = name.split(' ')
      const pattern = new RegExp(`^${path.replace(/:(\w+)/g, '(?<$1>[^/]+)')}$`)
      return { method, path, pattern, answer, isOpen: openAreas.includes(area) }
    }),
  )
  // "/students/count" before "/students/:id", in whatever order the areas come.
  .sort((one, other) => one.pattern.source.split('(?<').length - other.pattern.source.split('(?<').length)

const nested = { arrayLimit: 10_000, parameterLimit: Infinity, depth: 10 }

async function parseForm(content: Buffer, type: string): Promise<Request['body']> {
  const uploads = new Map<string, Upload>()
  const fields = new URLSearchParams()
  const sent = await new Response(new Uint8Array(content), { headers: { 'content-type': type } }).formData()
  for (const [name, value] of sent) {
    if (typeof value === 'string') {
      fields.append(name, value)
      continue
    }
    const data = Buffer.from(await value.arrayBuffer()).toString('base64')
    const key = randomUUID()
    uploads.set(key, { name: value.name, type: value.type, url: `data:${value.type};base64,${data}` })
    fields.append(name, key)
  }
  const decoder = (text: string, decode: (text: string) => string) => uploads.get(text) ?? decode(text)
  return parse(fields.toString(), { ...nested, decoder })
}

async function bodyOf(request: IncomingMessage): Promise<Request['body']> {
  const parts: Buffer[] = []
  for await (const part of request) parts.push(part as Buffer)
  const content = Buffer.concat(parts)
  const type = request.headers['content-type'] ?? ''
  if (!content.length) return {}
  try {
    if (type.includes('multipart')) return await parseForm(content, type)
    if (type.includes('json')) return JSON.parse(content.toString()) as Request['body']
  } catch {
    throw new Refusal(400, 'Die Anfrage ist nicht lesbar.')
  }
  return parse(content.toString(), nested)
}

/** In ASCII: one letter beyond Latin-1, and browsers take two bytes for each, and twice the time to read them. */
function json(data: unknown) {
  const code = (letter: string) => `\\u${letter.charCodeAt(0).toString(16).padStart(4, '0')}`
  return JSON.stringify(data ?? null).replace(/[\u0080-\uffff]/g, code)
}

function send(response: ServerResponse, content: string | Reply, status = 200) {
  if (content instanceof Reply)
    return void response.writeHead(content.status, content.headers).end(content.content)
  const { headers: asked, url = '' } = response.req
  // Browsers keep no records: going back would show old ones. They keep the texts, and ask whether those still hold.
  const headers: Record<string, string> = { 'content-type': 'application/json', 'cache-control': 'no-store' }
  if (url.endsWith('/locales') && status === 200) {
    headers.etag = `"${createHash('sha1').update(content).digest('base64url')}"`
    headers['cache-control'] = 'no-cache'
    if (asked['if-none-match'] === headers.etag) return void response.writeHead(304, headers).end()
  }
  const isCompressed = content.length > 1000 && /\bgzip\b/.test(String(asked['accept-encoding']))
  if (isCompressed) headers['content-encoding'] = 'gzip'
  response.writeHead(status, headers).end(isCompressed ? gzipSync(content) : content)
}

function sendRefusal(response: ServerResponse, error: unknown) {
  if (error instanceof Refusal) {
    const { status, message, errors, more } = error
    return send(response, json({ message, errors, ...more }), status)
  }
  console.error(error)
  send(response, json({ message: 'Der Dienst hat einen Fehler gemacht.' }), 500)
}

/** Answers what belongs to the service, and leaves everything else to the server of the program. */
export async function answer(request: IncomingMessage, response: ServerResponse, next: () => void) {
  try {
    const url = new URL(`http://${request.headers.host ?? 'localhost'}${request.url}`)
    const [path] = /(?<=^\/api\/v[12])\/.+|^\/(local|broadcasting)\/.+/.exec(url.pathname) ?? []
    if (!path) return next()
    const { headers } = request
    const school = schoolOf(headers.cookie)
    const body = await bodyOf(request)
    const query = parse(url.search, { ...nested, ignoreQueryPrefix: true })
    // Forms with files can only be posted.
    const method = String((request.method === 'POST' && body._method) || request.method)

    const isSteering = path.startsWith('/local/')
    if (!isSteering) {
      const entry = { method, path, query, headers, body, status: 0 }
      school.requests.push(entry)
      response.on('finish', () => (entry.status = response.statusCode))
      const fault = faultFor(school, method, path)
      if (fault?.mode === 'hang') return
      if (fault?.mode === 'drop') return void request.socket.destroy()
      if (fault?.delay) await wait(fault.delay)
      if (fault?.status) return send(response, json(fault.body), fault.status)
    }

    const token = headers.authorization?.replace('Bearer ', '') ?? ''
    const user = accountOf(school, token)
    const route = routes.find((one) => one.method === method && one.pattern.test(path))
    const isOpen = route?.isOpen ?? isSteering
    if (!user && !isOpen) throw new Refusal(401, 'Unauthenticated.')
    if (!route) throw new Refusal(404, `${method} ${path} is not part of the local service yet.`)
    const childId = Number(headers['x-student-id']) || undefined
    if (childId && !(user && isLinked(school, user, childId)))
      throw new Refusal(412, 'Dieses Konto ist nicht mehr verknüpft.')
    const asked = {
      school,
      query,
      body,
      user: user!,
      token,
      studentId: childId ?? (user?.type === 'student' ? user.id : undefined),
      params: { ...route.pattern.exec(path)?.groups },
      origin: url.origin,
    }
    bringInForce(school)
    const data = await actingAs(headers['x-socket-id'] as string | undefined, () => route.answer(asked))
    const answered = school.isPlain && !isSteering ? plainly(data, method) : data
    const content = answered instanceof Reply ? answered : json(answered)
    if (!isSteering) await travel(school, method)
    send(response, content)
  } catch (error) {
    sendRefusal(response, error)
  }
}
