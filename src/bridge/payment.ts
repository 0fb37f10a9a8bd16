import { loadScript } from './script'

export interface CardReader {
  id: string
  label: string
  serial_number: string
  /** "online", or why it can't be reached. */
  status: string
}

export interface ReaderError {
  code?: string
  message: string
}
type Result<T> = Promise<T | { error: ReaderError }>

/** What the payment provider's script does with card readers, as far as it is needed here. */
export interface CardTerminal {
  discoverReaders(place: { location: string }): Result<{ discoveredReaders: CardReader[] }>
  connectReader(reader: CardReader): Result<{ reader: CardReader }>
  disconnectReader(): Promise<unknown>
  /** "connected" while a reader is. */
  getConnectionStatus(): string
  /** "waiting_for_input" while it waits for a card, "processing" while it charges one. */
  getPaymentStatus(): string
  collectPaymentMethod(secret: string): Result<{ paymentIntent: object }>
  processPayment(paymentIntent: object): Result<{ paymentIntent: { id: string } }>
  cancelCollectPaymentMethod(): Promise<{ error?: ReaderError }>
}

interface Listeners {
  /** Gives the token that lets this browser use the school's readers. */
  onFetchConnectionToken: () => Promise<string>
  onUnexpectedReaderDisconnect: () => void
}

/** The driving school on this machine has a reader of its own. */
const source =
  import.meta.env.MODE === 'service' ? 'https://js.stripe.com/terminal/v1/' : '/local/card-reader.js'

export async function createTerminal(listeners: Listeners): Promise<CardTerminal> {
  await loadScript(source)
  const { StripeTerminal } = window as unknown as {
    StripeTerminal: { create(listeners: Listeners): CardTerminal }
  }
  return StripeTerminal.create(listeners)
}
