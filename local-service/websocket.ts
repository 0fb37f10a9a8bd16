import { createHmac, randomInt } from 'node:crypto'
import type { Server } from 'node:http'
import { WebSocketServer, type WebSocket } from 'ws'
import { Refusal, type Request } from './answers'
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

/** Who may hear which channel: accounts their own, everyone the school's, administrators what concerns them alone. */
export function authorize({ school, user, body, studentId }: Request) {
  const { socket_id: socketId, channel_name: channel } = body as Record<string, string>
  const [, kind, name, id] = /^(private|presence)-([a-z-]+)\.(.+)$/.exec(channel) ?? []
  const child = school.accounts.find((account) => account.type === 'student' && account.id === studentId)
  const isAllowed = {
    user: [user.userId, child?.userId].includes(Number(id)),
    'school-channel': [user.schoolId, child?.schoolId].includes(Number(id)),
    'school-private-channel': user.type === 'school-administrator' && user.schoolId === Number(id),
    student: user.type !== 'student' || user.id === Number(id),
    'messenger-room': true,
  }[name]
  if (!isAllowed) throw new Refusal(403, `${channel} is closed to ${user.username}`)
  if (kind === 'private') return { auth: sign(socketId, channel) }
  const { userId, type, fullName, avatar } = user
  const channelData = JSON.stringify({ user_id: userId, user_info: { userId, type, name: fullName, avatar } })
  return { auth: sign(socketId, channel, channelData), channel_data: channelData }
}

function subscribe(school: School, connection: Connection, data: Record<string, string>) {
  const { channel, auth, channel_data: channelData } = data
  if (auth !== sign(connection.id, channel, channelData))
    return tell(connection, 'pusher:error', { code: 4009, message: 'The channel was not authorised' })
  const member = channelData ? (JSON.parse(channelData) as Member) : undefined
  const others = inChannel(school, channel)
  const isNew = member && !others.some((other) => other.channels.get(channel)?.user_id === member.user_id)
  connection.channels.set(channel, member)
  if (!member) return tell(connection, 'pusher_internal:subscription_succeeded', {}, channel)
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
  const fields = (typeof data === 'string' ? JSON.parse(data) : data) as Record<string, string>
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
  socket.on('message', (text: Buffer) => receive(school, connection, JSON.parse(text.toString()) as Message))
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

/** The names that events have on the wire. */
const eventName = (event: string) => `App\\Events\\${event}`
const notificationEvent = 'Illuminate\\Notifications\\Events\\BroadcastNotificationCreated'

/** Tells everyone on a channel, private or presence, but the connection that caused it. */
export function broadcast(school: School, channel: string, event: string, data: object, except?: string) {
  const name = event === 'notification' ? notificationEvent : eventName(event)
  let heard = 0
  for (const full of [`private-${channel}`, `presence-${channel}`])
    for (const connection of inChannel(school, full)) {
      if (connection.id === except) continue
      tell(connection, name, data, full)
      heard++
    }
  return heard
}

export function closeConnections(school: School, refuseFor = 0) {
  school.refusesUntil = Date.now() + refuseFor
  for (const { socket } of [...school.connections]) socket.terminate()
  return null
}
