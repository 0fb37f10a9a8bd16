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
/** When this window may ask for its channels. */
let ownTurn = Promise.resolve()
const channels = new Map<string, Channel>()

/** Milliseconds before another try: longer each time, and random, since one failure meets many windows at once. */
const pause = (tries: number) => Math.random() * Math.min(2000 * 2 ** tries, 300_000)

/** After a restart of the service all windows are back at once. Those that nobody looks at let the others go first. */
const takeTurn = () =>
  new Promise<void>((resolve) => {
    setTimeout(resolve, Math.random() * (document.hidden ? 60_000 : 4000))
    document.addEventListener('visibilitychange', () => resolve(), { once: true })
  })

interface Message {
  event: string
  channel: string
  data: unknown
}

/** Without data, a private channel is joined, and nothing else of the protocol's own is said. */
const isMessage = ({ event, channel, data }: Partial<Message>) =>
  typeof event === 'string' &&
  (data !== undefined ||
    !event.startsWith('pusher_internal:') ||
    (event.endsWith(':subscription_succeeded') && !channel?.startsWith('presence-')))

/**
 * One channel, however many screens hear it. It is joined with its first listener and left with its last, and keeps its
 * listeners over lost connections.
 */
export class Channel {
  private readonly listeners: { event: string; handler: AnyHandler }[] = []
  protected subscription: Subscription | undefined
  private isExpected = false
  private isClosed = false
  private refusals = 0

  constructor(private readonly name: string) {}

  listen<Name extends keyof RealtimeEvents>(event: Name, handler: Handler<RealtimeEvents[Name]>) {
    return this.add(eventName(event), handler)
  }

  stopListening<Name extends keyof RealtimeEvents>(event: Name, handler: Handler<RealtimeEvents[Name]>) {
    return this.remove(eventName(event), handler)
  }

  /** Tells the listeners of this window what the service tells the others alone. */
  hear<Name extends keyof RealtimeEvents>(event: Name, payload: RealtimeEvents[Name]) {
    for (const listener of [...this.listeners])
      if (listener.event === eventName(event)) listener.handler(payload as never)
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

  /** By the name that the protocol knows. The first listener joins the channel, and the last one leaves it. */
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
    if (!connection || !(this.listeners.length || this.isExpected)) return
    const subscription = connection.subscribe(this.name)
    subscription.bind('pusher:subscription_succeeded', () => this.joined())
    subscription.bind('pusher:subscription_error', () => this.refused(subscription))
    for (const { event, handler } of this.listeners) subscription.bind(event, handler)
    this.subscription = subscription
  }

  /** Ahead of the first listener, so that nothing is missed until it comes. */
  join() {
    this.isExpected = true
    if (!this.subscription) this.subscribe()
  }

  async authorize(socketId: string) {
    await ownTurn
    const response = await fetch(`${apiHost()}/broadcasting/auth`, {
      method: 'POST',
      headers: sessionHeaders(),
      body: new URLSearchParams({ socket_id: socketId, channel_name: this.name }),
      signal: AbortSignal.timeout(20_000),
    })
    this.isClosed = response.status === 403
    const answer = response.ok && ((await response.json()) as { auth: string } | null)
    if (!answer) throw new Error(`The channel ${this.name} can't be joined (${response.status})`)
    // Some servers refuse without naming the channel.
    setTimeout(() => this.subscription?.subscriptionPending && this.refused(this.subscription), 10_000)
    return answer
  }

  private joined() {
    this.refusals = 0
    const [, name] = /^private-(.+)/.exec(this.name) ?? []
    if (name && !hasMissed) EventBus.emit('channel-joined', name)
  }

  /** The service may have no time or no room just now: the channel is asked for again, unless it is closed to the user. */
  private refused(subscription: Subscription) {
    // Left to itself, the library waits for ever when the server refuses what the service has allowed.
    subscription.subscriptionPending = false
    if (this.isClosed) return
    setTimeout(() => {
      if (this.subscription === subscription) connection?.subscribe(this.name)
    }, pause(this.refusals++))
  }

  /** The connection is gone for good; the listeners wait for the next one. */
  release() {
    this.subscription = undefined
    this.isExpected = false
  }

  leave() {
    this.listeners.splice(0)
    this.isExpected = false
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

/** Keeps the connection up, and tells when it is back after a loss. */
function watchOver(pusher: Pusher) {
  const line = pusher.connection
  let refusals = 0
  hasMissed = false
  line.bind('state_change', async ({ previous, current }: Record<'previous' | 'current', string>) => {
    if (previous === 'connected' || current === 'unavailable') hasMissed = true
    // Left to itself, the library pauses for up to a minute between two attempts, and ends with the first refusal.
    if (current === 'unavailable') pusher.disconnect()
    if (current === 'disconnected')
      setTimeout(
        () => connection === pusher && pusher.connect(),
        previous === 'unavailable' ? 0 : pause(refusals++),
      )
    if (current !== 'connected') return

    ownTurn = hasMissed ? takeTurn() : Promise.resolve()
    await ownTurn
    // What happens between the answer to a request and the return to a channel would be missed again.
    const patience = Date.now() + 5000
    while (Date.now() < patience && pusher.allChannels().some((channel) => channel.subscriptionPending))
      await new Promise((resolve) => setTimeout(resolve, 50))
    if (line.state !== 'connected') return
    refusals = 0
    if (hasMissed) EventBus.emit('news-missed')
    hasMissed = false
  })

  // The library trips over messages that are none.
  const emit = line.emit.bind(line)
  line.emit = (name, data: Partial<Message>) =>
    name === 'message' && !isMessage(data) ? line : emit(name, data)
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
        channels
          .get(channelName)!
          .authorize(socketId)
          .then(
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
