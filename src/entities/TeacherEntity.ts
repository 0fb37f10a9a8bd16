/*
 * Stores teachers with their contact data, booking rules and links to students, vehicles and
 * licences. Links are held as id lists, except `events`, which is a relation resolved through the
 * `teacherId` of the events. The getters only reshape stored fields.
 */
import { dayText } from '@/helpers/days'
import { Entity, boolean, hasMany, number, text } from './core'
import { addressOf, id, ids, key, optional, screenFlags, startedAt } from './shared'

/**
 * These are the keys of `availableWorkDayHours`. When that record is present, its type demands an
 * entry for all seven days, with `isAvailable` marking the days off.
 */
export type WeekDay = 'mon' | 'tue' | 'wed' | 'thu' | 'fri' | 'sat' | 'sun'

export class TeacherEntity extends Entity('teachers', {
  ...screenFlags,
  id: key(),
  userId: id(),
  avatar: optional(),
  email: optional(),
  phone: optional(),
  fullName: text(),
  firstName: text(),
  lastName: text(),
  street: optional(),
  houseNr: optional(),
  postcode: optional(),
  city: optional(),
  active: boolean(),
  color: text(),
  /** Minutes of one practice lesson. */
  lessonDuration: optional<number>(),
  licensesIds: ids(),
  cars: optional<unknown>(),
  studentsIds: ids(),
  activeStudentsIds: ids(),
  vehiclesIds: ids(),
  /** Students book directly; otherwise they ask. */
  studentCanCreatePractice: boolean(),
  onlyPlaceholdersBooking: boolean(),
  birthDate: optional(),
  createdAt: text(startedAt),
  /** Weeks ahead that students may book; 0 is no limit. */
  bookingLimitMax: number(''),
  availableWorkDayHours:
    optional<Record<WeekDay, { isAvailable: boolean; startTime: string; endTime: string }>>(),
  deletedAt: optional(),
  events: hasMany('events', 'teacherId'),
}) {
  get formatBirthDate() {
    return dayText(this.birthDate)
  }

  get address() {
    return addressOf(this)
  }

  get isDeleted() {
    return Boolean(this.deletedAt)
  }
}
