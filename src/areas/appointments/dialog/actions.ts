import type { Answer } from '@/services/answers'

/** A button of the dialog. */
export interface DialogAction {
  /** The key of its text. */
  label: string
  icon: string
  look: 'main' | 'removing' | 'quiet'
  disabled?: boolean
  /** Not locked while another action runs. */
  staysFree?: boolean
  /** It runs only when all fields are filled as they must be. */
  checksFields?: boolean
  /** The key of what is asked before. */
  question?: string
  /** Sends it, or opens where it is done. */
  run: () => Promise<Answer<unknown> | false> | void
}
