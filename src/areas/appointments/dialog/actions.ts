import type { useAppointmentsStore } from '@/stores/appointments'

/** A button of the dialog. */
export interface DialogAction {
  /** The key of its text. */
  label: string
  icon: string
  look: 'main' | 'removing' | 'quiet'
  /** The flag under which the store keeps that it runs. */
  busy?: keyof ReturnType<typeof useAppointmentsStore>['buttonLoaders']
  disabled?: boolean
  /** Not locked while another action runs. */
  staysFree?: boolean
  /** It runs only when all fields are filled as they must be. */
  checksFields?: boolean
  /** The key of what is asked before. */
  question?: string
  run: () => unknown
}
