import { Entity, number, text, value, type Sent } from './core'
import type { Payment } from './Payment'
import { key, optional } from './shared'

interface LicenseCode {
  code: string
  studentId: number | null
  isAssigned: boolean
  assignedAt: string | null
  isRevokable: boolean
  revokableUntil: string | null
}

/** What moves a school's credits, in the order in which it is offered. */
export const CreditsHistoryTypes = [
  'purchase',
  'refund',
  'manual_adjustment',
  'student_creation',
  'student_deletion',
  'license_assignment',
  'license_renewal',
  'license_revocation',
  'insights_template_assignment',
  'insights_template_revocation',
] as const

/** One movement of the credits that the school pays the service with. */
export class SchoolCreditsEntry extends Entity('schoolCreditsHistory', {
  id: key(),
  /** As it is shown. */
  createdAt: text(),
  type: value<(typeof CreditsHistoryTypes)[number]>('purchase'),
  author: text(null),
  student: optional(),
  studentId: optional<number>(),
  /** Negative where credits were spent. */
  amount: number(),
  balanceBefore: number(),
  balanceAfter: number(),
  description: optional(),
  licenseCode: optional<LicenseCode>(),
  renewalCode: optional<Pick<LicenseCode, 'code' | 'assignedAt'>>(),
  payment: optional<Sent<typeof Payment>>(),
}) {
  get change() {
    return this.amount > 0 ? `+${this.amount}` : String(this.amount)
  }

  get color() {
    return this.amount < 0 ? 'error' : 'success'
  }
}
