import { Snackbar } from '@/entities/Snackbar'

type Message = ConstructorParameters<typeof Snackbar>[0]

/** More toasts would cover the page of a phone. */
const mostToasts = 3

const colored =
  (color: string) =>
  (message: string, timeout = 3000) =>
    snackbar.show({ message, timeout, color })

/** Short messages on screen, for every part of the program. */
export const snackbar = {
  /** Without a `timeout` the message stays until it is closed or the next one comes. */
  show(message: Message): Snackbar {
    const lasting = Snackbar.query().where('timeout', -1).first()
    if (lasting) Snackbar.delete(lasting.id)
    if (message?.type === Snackbar.TOAST) {
      const toasts = Snackbar.query().where('type', Snackbar.TOAST).get()
      for (const { id } of toasts.slice(0, 1 - mostToasts)) Snackbar.delete(id)
    }
    const shown = new Snackbar(message)
    Snackbar.delete((row) => row.message === shown.message && row.title === shown.title)
    Snackbar.insert(shown)
    return shown
  },
  success: colored('success'),
  warning: colored('warning'),
  error: colored('error'),
  delete: (id: string) => Snackbar.delete(id),
}
