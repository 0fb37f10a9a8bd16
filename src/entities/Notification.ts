/*
 * Turns a stored notification into what the app shows. The record's `type` picks an entry in
 * `notificationTypes`, whose optional functions read `data` to supply the key suffix, text
 * parameters, subtitle and target. A type without an entry still gets an icon and a subtitle from
 * the fallbacks.
 */
import { intervalToDuration, parseISO, type Duration } from 'date-fns'
import { t } from '@/locales/I18n'
import { Locale } from '@/locales/Locale'
import { Entity, clientKey, text, value } from './core'
import { notificationTypes, type NotificationData } from './notificationTypes'
import { optional } from './shared'
import { viewer } from './viewer'

/**
 * Largest first: `timeAgo` takes the first unit that is not zero, so the order decides its result.
 */
const units: (keyof Duration)[] = ['years', 'months', 'days', 'hours', 'minutes', 'seconds']

/** Something that the user is told in the app. The record brings values only; its type makes them texts. */
export class Notification extends Entity(
  'notifications',
  {
    id: clientKey(),
    type: text(),
    userId: text(),
    readAt: optional(),
    data: value<NotificationData>({}),
    createdAt: value<string>(() => new Date().toISOString()),
  },
  { state: () => ({ totalUnreadCount: 0 }) },
) {
  private get kind() {
    return notificationTypes[this.type] ?? {}
  }

  /**
   * Parents ("elter") read the students' texts. Without a suffix, a title of type "EventCreated"
   * then has the key `notifications.student.EventCreated.title`.
   */
  private text(part: 'title' | 'message') {
    const type = viewer.type
    const reader = type === 'elter' ? 'student' : type
    const key = `notifications.${reader}.${this.type}${this.kind.suffix?.(this.data) ?? ''}.${part}`
    return t(key, this.kind[part]?.(this.data))
  }

  get icon() {
    return this.kind.icon ?? 'mdi-bell-ring-outline'
  }

  get titleByType() {
    return this.text('title')
  }

  get messageByType() {
    return this.text('message')
  }

  get subtitleByType() {
    return this.kind.subtitle?.(this.data) ?? ''
  }

  /** The page that a click opens; some notifications only tell. */
  get target() {
    return this.kind.target?.(this.data)
  }

  get studentName() {
    return this.data.studentName
  }

  /** In the largest unit alone: "3 days ago". */
  get timeAgo() {
    const age = intervalToDuration({ start: parseISO(this.createdAt), end: new Date() })
    // An age of 3 days and 4 hours gives -3 "days". With no unit above zero it falls to seconds,
    // and the minimum of 1 avoids "0 seconds".
    const unit = units.find((unit) => age[unit]) ?? 'seconds'
    return new Intl.RelativeTimeFormat(Locale.getCurrent()).format(-Math.max(1, age[unit] ?? 0), unit)
  }
}
