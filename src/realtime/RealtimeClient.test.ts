import { expect, it, vi } from 'vitest'
import { EventBus } from '@/helpers/EventBus'
import { RealtimeClient } from './RealtimeClient'

type Listener = (payload?: unknown) => void

const { Emitter, joined } = vi.hoisted(() => {
  class Emitter {
    listeners: [string, Listener][] = []
    subscriptionPending = false
    bind = (name: string, listener: Listener) => void this.listeners.push([name, listener])
    unbind = (name?: string, listener?: Listener) =>
      void (this.listeners = this.listeners.filter((one) => name && (one[0] !== name || one[1] !== listener)))
    emit = (name: string, payload?: unknown) => {
      for (const [known, listener] of this.listeners) if (known === name) listener(payload)
    }
  }
  return { Emitter, joined: new Map<string, Emitter>() }
})

let connection: InstanceType<typeof Emitter> & { state?: string }
vi.mock('pusher-js', () => ({
  default: class {
    connection = (connection = new Emitter())
    connect = vi.fn()
    disconnect = vi.fn()
    allChannels = () => [...joined.values()]
    subscribe = (name: string) => joined.set(name, new Emitter()).get(name)
    unsubscribe = (name: string) => joined.delete(name)
  },
}))
vi.stubGlobal('location', { origin: 'http://localhost' })

it('leaves a channel with its last listener, and joins it again with the next', async () => {
  RealtimeClient.connect()
  const [first, second] = [vi.fn(), vi.fn()]
  const channel = RealtimeClient.private('user.1').listen('ReloadApp', first).listen('ReloadApp', second)
  await vi.waitFor(() => expect([...joined.keys()]).toEqual(['private-user.1']))

  channel.stopListening('ReloadApp', first)
  joined.get('private-user.1')!.emit('App\\Events\\ReloadApp')
  expect([first, second].map((listener) => listener.mock.calls.length)).toEqual([0, 1])

  channel.stopListening('ReloadApp', second)
  expect(joined.size).toBe(0)
  channel.listen('ReloadApp', first)
  expect(joined.size).toBe(1)
})

it('tells of a channel once the service lets it in', async () => {
  const joinedNames: string[] = []
  EventBus.on('channel-joined', (name) => joinedNames.push(name))
  joined.get('private-user.1')!.emit('pusher:subscription_succeeded')
  expect(joinedNames).toEqual(['user.1'])
})

it('tells that the connection is back only after a loss, and when the channels are joined again', async () => {
  const restored = vi.fn()
  EventBus.on('connection-restored', restored)
  const connected = () => {
    connection.state = 'connected'
    connection.emit('connected')
  }
  connected()
  await Promise.resolve()
  expect(restored).not.toHaveBeenCalled()

  const [channel] = joined.values()
  connection.emit('state_change', { previous: 'connected', current: 'connecting' })
  channel!.subscriptionPending = true
  connected()
  await new Promise((resolve) => setTimeout(resolve, 60))
  expect(restored).not.toHaveBeenCalled()
  channel!.subscriptionPending = false
  await vi.waitFor(() => expect(restored).toHaveBeenCalledOnce())
})
