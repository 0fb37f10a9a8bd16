import { Entity, clientKey, number, text, value } from './core'

export interface SnackbarPosition {
  left: boolean
  right: boolean
  top: boolean
  bottom: boolean
}

/** One short message on screen. */
export class Snackbar extends Entity('snackbars', {
  id: clientKey(),
  type: text('default'),
  icon: value<string | null>(null),
  title: text(),
  message: text(),
  /** Lines below a plain message. */
  list: value<{ teacherName: string; teacherPhone: string }[]>([]),
  /** Milliseconds; -1 keeps the message until it is closed. */
  timeout: number(-1),
  position: value<SnackbarPosition>({ left: false, right: false, top: false, bottom: true }),
  color: text(),
}) {
  static readonly DEFAULT = 'default'
  static readonly TOAST = 'toast'
}
