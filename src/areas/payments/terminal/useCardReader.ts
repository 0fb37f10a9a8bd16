import { onScopeDispose, ref, shallowRef } from 'vue'
import { createTerminal, type CardReader, type CardTerminal, type ReaderError } from '@/bridge/payment'
import { snackbar } from '@/composables/snackbar'
import { useLoad } from '@/composables/useLoad'
import { showAlert } from '@/helpers/NativeDialogs'
import { hasText, t } from '@/locales/I18n'
import { TerminalApi } from '@/services/TerminalApi'

const tell = ({ code, message }: ReaderError) =>
  showAlert(t('messages.error'), hasText(`messages.${code}`) ? t(`messages.${code}`) : message)

/** Some failures are thrown, others answered. */
const settled = <T>(answer: Promise<T>) => answer.catch((error: ReaderError) => ({ error }))

async function onFetchConnectionToken() {
  const answer = await TerminalApi.createConnectionToken()
  if (!answer) throw new Error(t('messages.no_internet_connection'))
  return answer.data.secret
}

/**
 * The card readers of a location, and the one that takes payments. Another location, and leaving the page, ends a payment that
 * waits for a card and frees the reader; a card that is being charged is charged first.
 */
export function useCardReader() {
  let terminal: CardTerminal | undefined
  const readers = shallowRef<CardReader[]>([])
  const connected = shallowRef<CardReader>()
  /** The id of the reader that is being connected. */
  const connecting = ref<string>()
  let work: Promise<unknown> | undefined
  let stopWaiting = () => {}
  let isCancelled = false
  let isLeft = false

  async function free() {
    const old = terminal
    if (old?.getPaymentStatus() === 'waiting_for_input') await cancel()
    await work
    if (old?.getConnectionStatus() === 'connected') await old.disconnectReader()
  }
  onScopeDispose(() => {
    isLeft = true
    void free()
  })

  const {
    loading: discovering,
    failed,
    load: discover,
  } = useLoad(
    async (location: string) => {
      readers.value = []
      connected.value = undefined
      await free()
      try {
        const own = await createTerminal({
          onFetchConnectionToken,
          onUnexpectedReaderDisconnect: () => own === terminal && onUnexpectedReaderDisconnect(),
        })
        terminal = own
        const answer = await own.discoverReaders({ location })
        if ('error' in answer) throw answer.error
        return { data: answer.discoveredReaders }
      } catch (error) {
        console.error('Failed to discover:', error)
        return false
      }
    },
    (found) => {
      readers.value = found
      const [only, ...others] = found
      if (only?.status === 'online' && !others.length) void connect(only)
    },
    { again: false },
  )

  function onUnexpectedReaderDisconnect() {
    console.info('Unexpected disconnect')
    connected.value = undefined
    stopWaiting()
    snackbar.error(t('messages.reader_error'), 6000)
  }

  async function connect(reader: CardReader) {
    const own = terminal!
    connecting.value = reader.id
    if (connected.value) await own.disconnectReader()
    connected.value = undefined
    const connection = settled(own.connectReader(reader))
    work = connection
    const answer = await connection
    connecting.value = undefined
    if (isLeft) return
    if ('error' in answer) {
      console.error('Failed to connect:', answer.error)
      void tell(answer.error)
    } else connected.value = answer.reader
  }

  async function chargeCard(own: CardTerminal, secret: string) {
    const card = await own.collectPaymentMethod(secret)
    return 'error' in card ? card : own.processPayment(card.paymentIntent)
  }

  /** Charges the card that is held to the reader. Gives the payment's id; without one nothing was taken, and the reason is told. */
  async function charge(secret: string): Promise<string | undefined> {
    if (!connected.value || isLeft) return undefined
    isCancelled = false
    const stopped = new Promise<undefined>((resolve) => (stopWaiting = () => resolve(undefined)))
    const charging = Promise.race([settled(chargeCard(terminal!, secret)), stopped])
    work = charging
    const answer = await charging
    if (answer && 'paymentIntent' in answer) return answer.paymentIntent.id
    if (answer && !isCancelled) void tell(answer.error)
    return undefined
  }

  /** The reader refuses while a card is being charged: then the payment goes on. */
  async function cancel() {
    isCancelled = true
    const { error } = await settled(terminal!.cancelCollectPaymentMethod())
    isCancelled = !error
    if (isCancelled) stopWaiting()
  }

  return { readers, connected, connecting, discovering, failed, discover, connect, charge, cancel }
}
