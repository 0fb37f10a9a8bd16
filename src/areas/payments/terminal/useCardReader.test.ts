/*
 * Runs useCardReader with a fake terminal and checks when a payment ends and when the reader is
 * freed. The mocked bridge builds each terminal with play and keeps it in a shared list, where the
 * tests find it. Card and charge are promises that a test resolves by hand, so it can hold a
 * payment in either phase while it cancels, leaves or cuts the connection.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import type { CardReader, CardTerminal } from '@/bridge/payment'
import { useCardReader } from './useCardReader'

const terminals: ReturnType<typeof play>[] = []
// Vitest hoists this above the imports. play and terminals are first touched when a test calls
// createTerminal, and exist by then.
vi.mock('@/bridge/payment', () => ({
  createTerminal: async (listeners: { onUnexpectedReaderDisconnect: () => void }) => {
    const terminal = play(listeners.onUnexpectedReaderDisconnect)
    terminals.push(terminal)
    return terminal
  },
}))
vi.mock('@/composables/snackbar')

function later() {
  let resolve = () => {}
  const promise = new Promise<void>((done) => (resolve = done))
  return { promise, resolve }
}

/** A reader whose card comes, and is charged, when the test says so. */
function play(cutOff: () => void) {
  let connection = ''
  let payment = ''
  const card = later()
  const charge = later()
  const terminal = {
    // A single reader that is online gets connected without being asked. Its id is the location,
    // which tells the readers of two searches apart.
    discoverReaders: async ({ location }: { location: string }) => ({
      discoveredReaders: [{ id: location, label: location, serial_number: '', status: 'online' }],
    }),
    connectReader: async (reader: CardReader) => {
      connection = 'connected'
      return { reader }
    },
    disconnectReader: vi.fn(async () => (connection = '')),
    getConnectionStatus: () => connection,
    getPaymentStatus: () => payment,
    async collectPaymentMethod() {
      payment = 'waiting_for_input'
      await card.promise
      return { paymentIntent: {} }
    },
    async processPayment() {
      // From this status on, cancelling is answered with an error.
      payment = 'processing'
      await charge.promise
      return { paymentIntent: { id: 'paid' } }
    },
    cancelCollectPaymentMethod: vi.fn(async () =>
      payment === 'processing' ? { error: { message: 'Too late' } } : {},
    ),
  } satisfies CardTerminal
  return { ...terminal, cutOff, card, charge }
}

// open takes the first terminal, which must not be one of an earlier test.
beforeEach(() => void terminals.splice(0))

async function open() {
  // The scope stands in for a component: stopping it runs onScopeDispose.
  const scope = effectScope()
  const reader = scope.run(useCardReader)!
  await reader.discover('office')
  // discover does not wait for the connection that it starts.
  await vi.waitFor(() => expect(reader.connected.value?.id).toBe('office'))
  return { reader, leave: () => scope.stop(), terminal: terminals[0]! }
}

it('leaving ends a payment that waits for a card, and frees the reader', async () => {
  const { reader, leave, terminal } = await open()
  const payment = reader.charge('secret')
  // charge has run as far as collectPaymentMethod without a pause, so the status is already
  // 'waiting_for_input'.
  leave()
  expect(await payment).toBeUndefined()
  await vi.waitFor(() => expect(terminal.disconnectReader).toHaveBeenCalledOnce())
})

it('a card that is being charged is charged, whoever cancels or leaves', async () => {
  const { reader, leave, terminal } = await open()
  const payment = reader.charge('secret')
  terminal.card.resolve()
  await vi.waitFor(() => expect(terminal.getPaymentStatus()).toBe('processing'))
  await reader.cancel()
  leave()
  await Promise.resolve()
  // Freeing the reader waits for the charge that is still running.
  expect(terminal.disconnectReader).not.toHaveBeenCalled()
  terminal.charge.resolve()
  expect(await payment).toBe('paid')
  await vi.waitFor(() => expect(terminal.disconnectReader).toHaveBeenCalledOnce())
})

it('a reader that is cut off ends its payment; one of an earlier location changes nothing', async () => {
  const { reader, terminal } = await open()
  const payment = reader.charge('secret')
  terminal.cutOff()
  expect(await payment).toBeUndefined()
  expect(reader.connected.value).toBeUndefined()

  await reader.discover('branch')
  await vi.waitFor(() => expect(reader.connected.value?.id).toBe('branch'))
  // This is still the terminal of 'office'. It is no longer the current one, so its report is
  // ignored.
  terminal.cutOff()
  expect(reader.connected.value?.id).toBe('branch')
})
