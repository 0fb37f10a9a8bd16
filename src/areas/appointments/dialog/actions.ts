import type { AppointmentAction } from '@/stores/appointments'

/** A button of the dialog. */
export interface DialogAction {
  /** The key of its text. */
  label: string
  icon: string
  look: 'main' | 'removing' | 'quiet'
  /** What it does, for those that show progress. */
  name?: AppointmentAction
  disabled?: boolean
  /** Not locked while another action runs. */
  staysFree?: boolean
  /** It runs only when all fields are filled as they must be. */
  checksFields?: boolean
  /** The key of what is asked before. */
  question?: string
  run: () => unknown
}
