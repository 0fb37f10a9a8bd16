import type Pusher from 'pusher-js'
import type { Channel as Subscription } from 'pusher-js'
import { EventBus } from '@/helpers/EventBus'
import { apiHost } from '@/services/hosts'
import { sessionHeaders } from '@/services/http'
import { settings } from '@/settings'
import type { RealtimeEvents, Whispers } from './events'

export type Handler<Payload> = (payload: Payload) => void
type AnyHandler = Handler<never>

/** Events carry the class name that the service gives them; screens use the plain name. */
const eventName = (name: string) => `App\\Events\\${name}`
const notificationEvent = 'Illuminate\\Notifications\\Events\\BroadcastNotificationCreated'
const whisperName = (name: string) => `client-${name}`

let connection: Pusher | undefined
/** Set while the program wants to be connected; the library is loaded only then. */
let wanted = false
/** Set from the loss of the connection until all have heard that it is back. */
let hasMissed = false
const channels = new Map<string, Channel>()

/**
 * One channel, however many screens hear it. It is joined with its first listener and left with its last, and keeps its
 * listeners over lost connections.
 */
export class Channel {
  private readonly listeners: { event: string; handler: AnyHandler }[] = []
  protected subscription: Subscription | undefined

  constructor(private readonly name: string) {}

  listen<Name extends keyof RealtimeEvents>(event: Name, handler: Handler<RealtimeEvents[Name]>) {
    return this.add(eventName(event), handler)
  }

  stopListening<Name extends keyof RealtimeEvents>(event: Name, handler: Handler<RealtimeEvents[Name]>) {
    return this.remove(eventName(event), handler)
  }

  notification<Payload>(handler: Handler<Payload>) {
    return this.add(notificationEvent, handler)
  }

  stopNotification<Payload>(handler: Handler<Payload>) {
    return this.remove(notificationEvent, handler)
  }

  /** What other clients say on this channel, past the service. */
  listenForWhisper<Name extends keyof Whispers>(event: Name, handler: Handler<Whispers[Name]>) {
    return this.add(whisperName(event), handler)
  }

  stopListeningForWhisper<Name extends keyof Whispers>(event: Name, handler: Handler<Whispers[Name]>) {
    return this.remove(whisperName(event), handler)
  }

  whisper<Name extends keyof Whispers>(event: Name, payload: Whispers[Name]) {
    this.subscription?.trigger(whisperName(event), payload)
    return this
  }

  /** Events of the protocol itself, such as the members of a presence channel. */
  protected add<Payload>(event: string, handler: Handler<Payload>) {
    this.listeners.push({ event, handler })
    if (this.subscription) this.subscription.bind(event, handler)
    else this.subscribe()
    return this
  }

  protected remove<Payload>(event: string, handler: Handler<Payload>) {
    const index = this.listeners.findIndex((known) => known.event === event && known.handler === handler)
    if (index < 0) return this
    this.listeners.splice(index, 1)
    this.subscription?.unbind(event, handler)
    if (!this.listeners.length) this.leave()
    return this
  }

  subscribe() {
    if (!connection || !this.listeners.length) return
    this.subscription = connection.subscribe(this.name)
    this.subscription.bind('pusher:subscription_succeeded', () => this.joined())
    for (const { event, handler } of this.listeners) this.subscription.bind(event, handler)
  }

  protected joined() {
    if (!hasMissed) EventBus.emit('channel-joined', this.name.replace('private-', ''))
  }

  /** The connection is gone for good; the listeners wait for the next one. */
  release() {
    this.subscription = undefined
  }

  leave() {
    this.listeners.splice(0)
    this.subscription?.unbind()
    this.subscription = undefined
    connection?.unsubscribe(this.name)
  }
}

interface Members<Member> {
  each(visit: (member: { info: Member }) => void): void
}

type Joined<Member> = Subscription & { members: Members<Member> }

export interface Presence<Member> {
  /** Everyone present, told once after joining and again after a lost connection. */
  here: (members: Member[]) => void
  joining: (member: Member) => void
  leaving: (member: Member) => void
}

export class PresenceChannel extends Channel {
  /** Who attends is told of all members anyway. */
  protected override joined() {}

  /** Returns what ends the attention. */
  attend<Member>({ here, joining, leaving }: Presence<Member>): () => void {
    const all = (members: Members<Member>) => {
      const list: Member[] = []
      members.each(({ info }) => list.push(info))
      here(list)
    }
    const added = ({ info }: { info: Member }) => joining(info)
    const removed = ({ info }: { info: Member }) => leaving(info)
    this.add('pusher:subscription_succeeded', all)
    this.add('pusher:member_added', added)
    this.add('pusher:member_removed', removed)
    // Somebody else attends already: the list will not be sent again.
    if (this.subscription?.subscribed) all((this.subscription as Joined<Member>).members)
    return () => {
      this.remove('pusher:subscription_succeeded', all)
      this.remove('pusher:member_added', added)
      this.remove('pusher:member_removed', removed)
    }
  }
}

function channelOf<Kind extends Channel>(name: string, kind: new (name: string) => Kind): Kind {
  let channel = channels.get(name)
  if (!channel) channels.set(name, (channel = new kind(name)))
  return channel as Kind
}

async function authorize(socketId: string, channel: string) {
  const response = await fetch(`${apiHost()}/broadcasting/auth`, {
    method: 'POST',
    headers: sessionHeaders(),
    body: new URLSearchParams({ socket_id: socketId, channel_name: channel }),
    signal: AbortSignal.timeout(20_000),
  })
  if (!response.ok) throw new Error(`The channel ${channel} is closed to this user (${response.status})`)
  return (await response.json()) as { auth: string }
}

/** Tries again soon after a loss, and tells when the connection is back. */
function watchOver(pusher: Pusher) {
  hasMissed = false
  pusher.connection.bind('state_change', ({ previous, current }: { previous: string; current: string }) => {
    if (previous === 'connected' || current === 'unavailable') hasMissed = true
    if (current !== 'unavailable') return
    // Left to itself, the library pauses for up to a minute between two attempts.
    pusher.disconnect()
    pusher.connect()
  })
  pusher.connection.bind('connected', async () => {
    // What happens between the answer to a request and the return to a channel would be missed again.
    while (pusher.allChannels().some((channel) => channel.subscriptionPending))
      await new Promise((resolve) => setTimeout(resolve, 50))
    if (!hasMissed || pusher.connection.state !== 'connected') return
    hasMissed = false
    EventBus.emit('connection-restored')
  })
}

async function open() {
  const { default: PusherClient } = await import('pusher-js')
  if (!wanted || connection) return
  const host = new URL(apiHost() || location.origin)
  const port = Number(host.port) || undefined
  connection = new PusherClient(settings.realtimeKey, {
    cluster: '',
    wsHost: host.hostname,
    wsPort: port ?? 80,
    wssPort: port ?? 443,
    forceTLS: host.protocol === 'https:',
    enabledTransports: ['ws', 'wss'],
    enableStats: false,
    // Milliseconds until a dead line is noticed, and until the next attempt.
    activityTimeout: 30_000,
    pongTimeout: 10_000,
    unavailableTimeout: 5_000,
    channelAuthorization: {
      transport: 'ajax',
      endpoint: '',
      customHandler: ({ socketId, channelName }, done) => {
        authorize(socketId, channelName).then(
          (data) => done(null, data),
          (error: Error) => done(error, null),
        )
      },
    },
  })
  watchOver(connection)
  for (const channel of channels.values()) channel.subscribe()
}

/** The one connection on which the service tells of changes. */
export const RealtimeClient = {
  connect() {
    wanted = true
    void open()
  },

  disconnect() {
    wanted = false
    connection?.disconnect()
    connection = undefined
    for (const channel of channels.values()) channel.release()
  },

  /** Sent with requests, so that the service leaves this connection out of what they broadcast. */
  get socketId(): string | undefined {
    return connection?.connection.socket_id ?? undefined
  },

  private(name: string): Channel {
    return channelOf(`private-${name}`, Channel)
  },

  /** The channel of the same name on which its members see each other. */
  presence(name: string): PresenceChannel {
    return channelOf(`presence-${name}`, PresenceChannel)
  },

  leaveAll() {
    for (const channel of channels.values()) channel.leave()
  },
}
