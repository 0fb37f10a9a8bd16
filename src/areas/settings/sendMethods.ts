import type { SendMethod } from '@/entities/SchoolNotificationSetting'

/** A way to reach a user as settings show it, with what the service calls it. */
export interface ShownMethod {
  key: string
  icon: string
  values: SendMethod[]
}

export const sendMethods: ShownMethod[] = [
  { key: 'app', icon: 'mdi-bell-ring-outline', values: ['broadcast', 'database'] },
  { key: 'mail', icon: 'mdi-email-outline', values: ['mail'] },
  { key: 'push', icon: 'mdi-cellphone-message', values: ['push'] },
]

export const isOn = ({ values }: ShownMethod, inUse: readonly SendMethod[] = []) =>
  values.some((value) => inUse.includes(value))
