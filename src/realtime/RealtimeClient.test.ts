/*
 * Runs the RealtimeClient against a real WebSocket server on a local port and checks how it joins,
 * leaves, retries and recovers channels. The server answers as the mocks greet, authorize and join
 * say, so a test bends one of them and keeps the rest. What the client reports on the EventBus
 * gathers in told, whose order the tests compare. Server, line and told are shared, so the tests
 * have to run one after another.
 */
import type { AddressInfo } from 'node:net'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { WebSocketServer, type WebSocket } from 'ws'
import { useChannel, usePresence } from '@/composables/useChannel'
import { EventBus } from '@/helpers/EventBus'
import { RealtimeClient } from './RealtimeClient'

/**
 * vi.mock moves above the imports, so its factory needs a value that vi.hoisted has made by then.
 * The url is filled in before each test, once the port is known.
 */
const host = vi.hoisted(() => ({ url: '' }))
vi.mock('@/services/hosts', () => ({ apiHost: () => host.url }))

/**
 * A presence channel also gets its members, here nobody.
 */
const letIn = (channel: string): object => ({
  event: 'pusher_internal:subscription_succeeded',
  channel,
  ...(channel.startsWith('presence-') && { data: { presence: { ids: [], hash: {}, count: 0 } } }),
})
/**
 * A refusal by the realtime server itself, after the authorization has gone through.
 */
const noRoom = (channel: string): object => ({
  event: 'pusher:subscription_error',
  channel,
  data: { status: 4100 },
})

/** A busy machine takes its time. */
const waitFor = (check: () => unknown) => vi.waitFor(check, 10_000)

/** A server of the realtime protocol that does as a test says. */
let server: WebSocketServer
/**
 * The server's end of the latest connection; a reconnect replaces it.
 */
let line: WebSocket
const greet = vi.fn<() => void>()
const authorize = vi.fn<() => Response>()
const join = vi.fn<(channel: string) => object>()
const left = vi.fn<(channel: string) => void>()
const tell = (message: unknown) => line.send(JSON.stringify(message))

const told: string[] = []
// These listeners are added once for all tests, so told is emptied before each and they stay.
EventBus.on('news-missed', () => told.push('restored'))
EventBus.on('channel-joined', (name) => told.push(name))

beforeEach(() => {
  // The pauses between two tries are random: here they are short.
  vi.spyOn(Math, 'random').mockReturnValue(0.001)
  vi.spyOn(console, 'error').mockReturnValue()
  vi.stubGlobal('document', { addEventListener() {} })
  vi.stubGlobal('fetch', async () => authorize())
  const welcome = { socket_id: '1.1', activity_timeout: 30 }
  greet.mockImplementation(() => tell({ event: 'pusher:connection_established', data: welcome }))
  // A new Response for each call, since a body can be read only once.
  authorize.mockImplementation(() => Response.json({ auth: 'key:proof', channel_data: '{"user_id":1}' }))
  join.mockImplementation(letIn)
  told.splice(0)

  // Port 0 lets the system choose a free port, which is read back for the client.
  server = new WebSocketServer({ port: 0 })
  host.url = `http://localhost:${(server.address() as AddressInfo).port}`
  server.on('connection', (socket) => {
    // Must be set before greet, which sends through it.
    line = socket
    greet()
    socket.on('message', (text: Buffer) => {
      const { event, data } = JSON.parse(text.toString()) as { event: string; data: { channel: string } }
      if (event === 'pusher:subscribe') tell(join(data.channel))
      if (event === 'pusher:unsubscribe') left(data.channel)
    })
  })
  RealtimeClient.connect()
})

afterEach(() => {
  RealtimeClient.leaveAll()
  RealtimeClient.disconnect()
  server.close()
  // This takes the implementations away too, so beforeEach sets them again.
  vi.resetAllMocks()
})

it('leaves a channel with its last listener, and joins it again with the next', async () => {
  const channel = RealtimeClient.private('user.1')
  channel.join()
  await waitFor(() => expect(told).toEqual(['user.1']))

  const [first, second] = [vi.fn(), vi.fn()]
  channel.listen('ReloadApp', first).listen('ReloadApp', second).stopListening('ReloadApp', first)
  // The server names the full event class and the prefixed channel, while the listener gave only
  // 'ReloadApp' and 'user.1'.
  tell({ event: 'App\\Events\\ReloadApp', channel: 'private-user.1', data: {} })
  await waitFor(() => expect(second).toHaveBeenCalledOnce())
  expect(first).not.toHaveBeenCalled()
  expect(join).toHaveBeenCalledOnce()

  channel.stopListening('ReloadApp', second)
  await waitFor(() => expect(left).toHaveBeenCalledWith('private-user.1'))
  channel.listen('ReloadApp', first)
  await waitFor(() => expect(told).toEqual(['user.1', 'user.1']))
})

it('leaves the channels with the screen that hears them', async () => {
  // Stopping the scope does what the end of a component would do to the listeners made inside it.
  const screen = effectScope()
  const hear = vi.fn()
  screen.run(() => {
    useChannel('user.1').listen('ReloadApp', hear).notification(hear).listenForWhisper('typing', hear)
    usePresence('school-channel.1', { here: hear, joining: hear, leaving: hear })
  })
  await waitFor(() => expect(told).toEqual(['user.1']))
  // The empty list is the channel's member list. As all listeners share this mock, it also shows
  // that no other was called.
  await waitFor(() => expect(hear).toHaveBeenCalledExactlyOnceWith([]))
  screen.stop()
  for (const name of ['private-user.1', 'presence-school-channel.1'])
    await waitFor(() => expect(left).toHaveBeenCalledWith(name))
})

// Each row upsets one step a single time: the authorization, the subscription or the greeting. The
// mocks then return to their defaults, so a second try gets through.
it.each([
  ['has no time', () => authorize.mockReturnValueOnce(new Response('', { status: 503 }))],
  ['says nothing', () => authorize.mockReturnValueOnce(Response.json(null))],
  ['has no room', () => join.mockImplementationOnce(noRoom)],
  ['refuses the key', () => greet.mockImplementationOnce(() => line.close(4001))],
])('asks again when the service %s for a moment', async (_, refuse) => {
  refuse()
  RealtimeClient.private('user.1').join()
  await waitFor(() => expect(told).toEqual(['user.1']))
})

it('asks once for a channel that is closed to the user', async () => {
  authorize.mockImplementationOnce(() => new Response('', { status: 403 }))
  RealtimeClient.private('school-private-channel.1').join()
  await waitFor(() => expect(authorize).toHaveBeenCalledOnce())
  // Joining another channel gives a repeated request for the first one time to show. Two calls in
  // all are one for each channel.
  RealtimeClient.private('user.1').join()
  await waitFor(() => expect(told).toEqual(['user.1']))
  expect(authorize).toHaveBeenCalledTimes(2)
})

it('tells that the connection is back once the channels are joined again, though one is full', async () => {
  join.mockImplementation((channel) => (channel.startsWith('presence') ? noRoom(channel) : letIn(channel)))
  RealtimeClient.presence('school-channel.1').join()
  RealtimeClient.private('user.1').join()
  await waitFor(() => expect(told).toEqual(['user.1']))

  // Holds back the answer to the second join, so the test can look at the time between the new
  // connection and the joined channel.
  let answer: (() => void) | undefined
  join.mockImplementation((channel) => {
    if (channel.startsWith('presence')) return noRoom(channel)
    answer = () => tell(letIn(channel))
    return {}
  })
  // Cuts the connection without a closing handshake, as a lost network would.
  line.terminate()
  await waitFor(() => expect(answer).toBeDefined())
  expect(told).toEqual(['user.1'])
  answer?.()
  // The channel is not told again by its name: after a lost connection 'restored' alone reports
  // the return.
  await waitFor(() => expect(told).toEqual(['user.1', 'restored']))
})

it('goes on after messages that are none', async () => {
  const reload = vi.fn()
  RealtimeClient.private('user.1').listen('ReloadApp', reload)
  await waitFor(() => expect(told).toEqual(['user.1']))
  // In turn: no object, no event name, a name that is no string, and a member message for a
  // channel that is not a presence one.
  for (const message of [
    null,
    5,
    {},
    { event: 5 },
    { event: 'pusher_internal:member_added', channel: 'private-user.1' },
  ])
    tell(message)
  // A proper message at the end shows that the connection and its listener have survived.
  tell({ event: 'App\\Events\\ReloadApp', channel: 'private-user.1', data: {} })
  await waitFor(() => expect(reload).toHaveBeenCalledOnce())
})
