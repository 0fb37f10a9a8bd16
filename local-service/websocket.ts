import { AsyncLocalStorage } from 'node:async_hooks'
import { createHmac, randomInt } from 'node:crypto'
import type { Server } from 'node:http'
import { WebSocketServer, type WebSocket } from 'ws'
import { Refusal, type Answers, type Request } from './answers'
import { schoolOf, type School } from './school'

const secret = 'local'

interface Member {
  user_id: number
  user_info: object
}

export interface Connection {
  id: string
  socket: WebSocket
  /** Joined channels; a presence channel knows who joined. */
  channels: Map<string, Member | undefined>
}

interface Message {
  event: string
  channel?: string
  data?: unknown
}

function tell({ socket }: Connection, event: string, data: unknown, channel?: string) {
  socket.send(JSON.stringify({ event, data: JSON.stringify(data), channel }))
}

const inChannel = (school: School, channel: string) =>
  school.connections.filter((connection) => connection.channels.has(channel))

function sign(socketId: string, channel: string, channelData?: string) {
  const text = [socketId, channel, channelData].filter(Boolean).join(':')
  return `local:${createHmac('sha256', secret).update(text).digest('hex')}`
}

/** Who may hear which channel, by its name before the id. */
const channels: Record<string, (request: Request, id: number) => boolean> = {
  user: ({ school, user, studentId }, id) =>
    id === user.userId || school.students.some((one) => one.id === studentId && one.userId === id),
  'school-channel': ({ school, user, studentId }, id) =>
    id === school.record.id && (user.type !== 'elter' || studentId !== undefined),
  'school-private-channel': ({ school, user }, id) =>
    id === school.record.id && user.type === 'school-administrator',
  student: ({ user, studentId }, id) =>
    id === studentId || user.type === 'school-administrator' || user.type === 'teacher',
  'messenger-room': () => true,
}

function authorize(request: Request) {
  const { socket_id: socketId, channel_name: channel } = request.body as Record<
    'socket_id' | 'channel_name',
    string
  >
  const [, kind, name = '', id] = /^(private|presence)-([a-z-]+)\.(.+)$/.exec(channel) ?? []
  if (!channels[name]?.(request, Number(id))) throw new Refusal(403, `Der Kanal ${channel} ist geschlossen.`)
  if (kind === 'private') return { auth: sign(socketId, channel) }
  const { userId, type, fullName, avatar } = request.user
  const member = { user_id: userId, user_info: { userId, type, name: fullName, avatar } }
  const channelData = JSON.stringify(member)
  return { auth: sign(socketId, channel, channelData), channel_data: channelData }
}

export const broadcasting: Answers = { 'POST /broadcasting/auth': authorize }

interface Subscription {
  channel: string
  auth: string
  channel_data?: string
}

function subscribe(school: School, connection: Connection, data: Subscription) {
  const { channel, auth, channel_data: channelData } = data
  if (auth !== sign(connection.id, channel, channelData))
    return tell(connection, 'pusher:error', { code: 4009, message: 'The channel was not authorised' })
  const member = channelData ? (JSON.parse(channelData) as Member) : undefined
  const others = inChannel(school, channel)
  const isNew = member && !others.some((other) => other.channels.get(channel)?.user_id === member.user_id)
  connection.channels.set(channel, member)
  if (!member) return tell(connection, 'pusher_internal:subscription_succeeded', undefined, channel)
  const members = new Map(
    inChannel(school, channel).map((other) => {
      const { user_id, user_info } = other.channels.get(channel)!
      return [String(user_id), user_info]
    }),
  )
  const presence = { ids: [...members.keys()], hash: Object.fromEntries(members), count: members.size }
  tell(connection, 'pusher_internal:subscription_succeeded', { presence }, channel)
  if (isNew) for (const other of others) tell(other, 'pusher_internal:member_added', member, channel)
}

function unsubscribe(school: School, connection: Connection, channel: string) {
  const member = connection.channels.get(channel)
  connection.channels.delete(channel)
  const others = inChannel(school, channel)
  if (member && !others.some((other) => other.channels.get(channel)?.user_id === member.user_id))
    for (const other of others)
      tell(other, 'pusher_internal:member_removed', { user_id: member.user_id }, channel)
}

function receive(school: School, connection: Connection, { event, channel, data }: Message) {
  const fields = data as Subscription
  if (event === 'pusher:ping') tell(connection, 'pusher:pong', {})
  else if (event === 'pusher:subscribe') subscribe(school, connection, fields)
  else if (event === 'pusher:unsubscribe') unsubscribe(school, connection, fields.channel)
  else if (event.startsWith('client-') && channel && connection.channels.has(channel))
    for (const other of inChannel(school, channel))
      if (other !== connection) tell(other, event, data, channel)
}

function accept(school: School, socket: WebSocket) {
  const connection: Connection = { id: `${randomInt(1e6)}.${randomInt(1e6)}`, socket, channels: new Map() }
  school.connections.push(connection)
  tell(connection, 'pusher:connection_established', { socket_id: connection.id, activity_timeout: 120 })
  socket.on('message', (text: Buffer) => {
    try {
      receive(school, connection, JSON.parse(text.toString()) as Message)
    } catch {
      tell(connection, 'pusher:error', { code: 4200, message: 'The message was not understood' })
    }
  })
  // Whoever sends something broken is cut off; without a listener the whole service would end.
  socket.on('error', () => {})
  socket.on('close', () => {
    for (const channel of [...connection.channels.keys()]) unsubscribe(school, connection, channel)
    school.connections.splice(school.connections.indexOf(connection), 1)
  })
}

export function acceptConnections(server: Server) {
  const sockets = new WebSocketServer({ noServer: true })
  server.on('upgrade', (request, socket, head) => {
    // Others on this server speak over websockets too.
    if (!request.url?.startsWith('/app/')) return
    const school = schoolOf(request.headers.cookie)
    if (Date.now() < school.refusesUntil) return socket.destroy()
    sockets.handleUpgrade(request, socket, head, (connection) => accept(school, connection))
  })
}

/** Events carry class names on the wire, in the namespace that broadcasting clients expect unless told otherwise. */
const eventName = (event: string) => `App\\Events\\${event}`
const notificationEvent = 'Illuminate\\Notifications\\Events\\BroadcastNotificationCreated'

/** The connection whose request is being answered: it hears nothing of what the request causes. */
const acting = new AsyncLocalStorage<string | undefined>()
export const actingAs = <T>(socketId: string | undefined, act: () => T) => acting.run(socketId, act)

/** Work that no request waits for: whoever asked for it is told as everybody else. */
export const later = (work: () => unknown, delay: number) => acting.exit(() => setTimeout(work, delay))

/**
 * Tells everyone on a channel, private or presence, but the connection whose request caused it:
 * `broadcast(request, 'school-channel.1', 'StudentBalanceUpdated', { … })`. Gives the number of those who hear.
 */
export function broadcast({ school }: Pick<Request, 'school'>, channel: string, event: string, data: object) {
  const name = event === 'notification' ? notificationEvent : eventName(event)
  const hearing = [`private-${channel}`, `presence-${channel}`].flatMap((full) =>
    inChannel(school, full)
      .filter(({ id }) => id !== acting.getStore())
      .map((connection) => ({ connection, full })),
  )
  const content = structuredClone(data)
  const send = () => hearing.forEach(({ connection, full }) => tell(connection, name, content, full))
  if (school.slow === 'news') setTimeout(send, 1000)
  else send()
  return hearing.length
}

export function closeConnections(school: School, refuseFor = 0) {
  school.refusesUntil = Date.now() + refuseFor
  for (const { socket } of [...school.connections]) socket.terminate()
}
