/**
 * Stands for the payment provider's script, with the card readers of the offices. In the window, `cardReader` says what comes
 * next, and `cutOff` takes the reader away.
 */
const play = (window.cardReader = {
  isOnline: true,
  /** "approved", "declined", "cancelled" by the customer, or "none" while nobody holds a card to it. */
  card: 'approved',
  /** Milliseconds until the card comes. */
  delay: 1500,
  isConnected: false,
  // Does nothing until `connectReader` puts in a function for the current connection. Values that
  // the window set before this script ran override these defaults.
  cutOff() {},
  ...window.cardReader,
})

const wait = (delay) => new Promise((resolve) => setTimeout(resolve, delay))
/**
 * Failures are returned as values with an `error`, not thrown, so callers have to look at the
 * result.
 */
const failure = (code, message) => ({ error: { code, message } })
const cancelled = failure('canceled', 'Die Zahlung wurde am Lesegerät abgebrochen.')

const readerOf = (location, label, status) => ({
  ...{ id: `${location}-${label}`, label, status },
  serial_number: 'WSC513105011295',
})
/**
 * Only the reader at `tml_1` follows `isOnline`, read anew at each discovery.
 */
const readersAt = (location) =>
  location === 'tml_1'
    ? [readerOf(location, 'Empfang', play.isOnline ? 'online' : 'offline')]
    : [readerOf(location, 'Büro', 'online'), readerOf(location, 'Schulungsraum', 'offline')]

window.StripeTerminal = {
  create({ onFetchConnectionToken, onUnexpectedReaderDisconnect }) {
    let payment = 'not_ready'
    let isConnected = false
    let endWaiting = () => {}

    // Keeps the connection, its copy on `window.cardReader` and the payment status in step.
    function connect(isOn) {
      play.isConnected = isConnected = isOn
      payment = isOn ? 'ready' : 'not_ready'
    }
    return {
      async discoverReaders({ location }) {
        await onFetchConnectionToken()
        return { discoveredReaders: readersAt(location) }
      },
      async connectReader(reader) {
        await wait(200)
        // Asks `isOnline` again because the reader may have been discovered while it was still
        // online.
        if (!play.isOnline || reader.status !== 'online') return failure('reader_error', 'Offline')
        connect(true)
        play.cutOff = () => {
          // Disconnects before it tells the listener, so a status asked for in the callback is
          // already `not_connected`.
          connect(false)
          onUnexpectedReaderDisconnect()
        }
        return { reader }
      },
      disconnectReader: async () => connect(false),
      getConnectionStatus: () => (isConnected ? 'connected' : 'not_connected'),
      getPaymentStatus: () => payment,
      async collectPaymentMethod(secret) {
        payment = 'waiting_for_input'
        // Whichever comes first wins: `endWaiting` yields true, the timer undefined. With "none"
        // the timer runs 1e9 ms, about eleven and a half days, so in practice only cancelling ends
        // it.
        const isEnded = await Promise.race([
          new Promise((resolve) => (endWaiting = () => resolve(true))),
          wait(play.card === 'none' ? 1e9 : play.delay),
        ])
        payment = 'ready'
        if (isEnded || play.card === 'cancelled') return cancelled
        // The part of the secret before `_secret_` is the id: `pi_1_secret_x` gives `pi_1`.
        return { paymentIntent: { id: secret.split('_secret_')[0] } }
      },
      async processPayment(paymentIntent) {
        payment = 'processing'
        // A third of the card's delay, so 500 ms at the default of 1500.
        await wait(play.delay / 3)
        payment = 'ready'
        return play.card === 'declined'
          ? failure('card_declined', 'Die Karte wurde abgelehnt.')
          : { paymentIntent }
      },
      async cancelCollectPaymentMethod() {
        // Cancelling works only while a card is awaited; once processing has begun it fails. The
        // pending collection then returns `cancelled` by itself.
        if (payment !== 'waiting_for_input') return failure('no_established_connection', 'Zu spät')
        endWaiting()
        return {}
      },
    }
  },
}
