/*
 * Maps the name of a notification type to what is needed to show it: an icon, values for its
 * texts, a suffix for their key, a subtitle and a page to open. Apart from the icons the entries
 * hold functions of `NotificationData`, so texts and targets are worked out only when they are
 * asked for. Small helpers such as `student` and `event` pick values out of the data, and
 * `appointment` builds the entries that share a subtitle and the calendar page.
 */
import type { RouteLocationRaw } from 'vue-router'
import { amountOf, amountText } from '@/helpers/money'
import { plainText } from '@/helpers/plainText'
import type { Values } from '@/locales/I18n'
import { eventTypeTranslation } from './AppointmentEntity'
import { viewer } from './viewer'

/** The values of a notification, as its type sends them. */
export interface NotificationData {
  /**
   * Names an appointment for the calendar page, but a ticket for the support page.
   */
  id?: number
  /** The code of an appointment type. */
  type?: string
  studentName?: string
  startDate?: string
  startTime?: string
  endTime?: string
  hoursBefore?: number
  key?: string
  moneyAmount?: number
  studentCurrentBalance?: number
  studentId?: number
  docTitle?: string
  educationStatus?: string
  chosenLicense?: string
  fileName?: string
  date?: string
  /**
   * Its text is taken as html and goes through `shortened`.
   */
  lastMessage?: { text?: string }
  requiresStudentSignature?: boolean
}

interface NotificationType {
  icon?: string
  title?: (data: NotificationData) => Values
  message?: (data: NotificationData) => Values
  /** What the texts of the type depend on, as the end of their key. */
  suffix?: (data: NotificationData) => string
  subtitle?: (data: NotificationData) => string
  /** The page that a click opens. */
  target?: (data: NotificationData) => RouteLocationRaw | undefined
}

const student = ({ studentName }: NotificationData) => ({ studentName })
/**
 * The default gives the translation a text to work with when the type is left out.
 */
const event = ({ type = '' }: NotificationData) => ({ eventType: eventTypeTranslation(type) })
/** Whole euros stand alone: "25", "1.234,50". */
const money = (amount?: number) => amountText(amountOf(amount)).replace(/,00$/, '')
/**
 * Here the euro sign belongs to the value; `StudentReplenishedBalance` passes its amounts without
 * one.
 */
const euros = ({ moneyAmount }: NotificationData) => ({ moneyAmount: `${money(moneyAmount)}€` })
const both = (data: NotificationData) => ({ ...student(data), ...event(data) })

/** Notifications about an appointment open it. */
const appointment = (
  icon: string | undefined,
  title?: NotificationType['title'],
  message = title,
): NotificationType => ({
  icon,
  title,
  message,
  subtitle: ({ startDate, startTime, endTime }) => `${startDate} ${startTime} - ${endTime}`,
  target: ({ id }) => ({ name: 'calendar.appointment', params: { id } }),
})

/**
 * Cuts after the conversion, so the limit counts characters of the plain text and not of the html.
 * A text of 60 stays whole; one of 61 becomes its first 60 and three dots.
 */
function shortened(html = '') {
  const text = plainText(html)
  return text.length > 60 ? `${text.slice(0, 60)}...` : text
}

/**
 * `appointment` uses its title values for the message too, unless a third argument is given.
 * Passing undefined for the title and `student` after it gives values to the message alone. A name
 * that isn't listed yields undefined, which the type makes callers handle.
 */
export const notificationTypes: Record<string, NotificationType | undefined> = {
  AppointmentCreatedNotification: appointment('mdi-calendar', both),
  OfftimeCreatedNotification: appointment('mdi-calendar'),
  SpecialCreatedNotification: appointment('mdi-calendar'),
  TheoryCreatedNotification: appointment('mdi-calendar'),
  AppointmentDeletedNotification: appointment('mdi-calendar-remove', event),
  AppointmentRestoredNotification: appointment('mdi-calendar', event),
  AppointmentUpdatedNotification: appointment('mdi-calendar-edit', event),
  PlaceholderRequestedNotification: appointment('mdi-calendar-question', event, both),
  PlaceholderConfirmedNotification: appointment('mdi-calendar-check', both),
  PlaceholderDeclinedNotification: appointment('mdi-calendar-minus', both),
  PracticeRequestedNotification: appointment('mdi-calendar-question', event, both),
  PracticeConfirmedNotification: appointment('mdi-calendar-check', event, both),
  PracticeDeclinedNotification: appointment('mdi-calendar-minus', event, both),
  SimulatorSubscribedNotification: appointment('mdi-calendar-account', undefined, student),
  SimulatorUnsubscribedNotification: appointment('mdi-calendar-minus', event, both),
  TheoryParticipantAddedNotification: appointment('mdi-calendar-account', undefined, student),
  TheoryParticipantRemovedNotification: appointment('mdi-calendar-minus', event, both),
  PlaceholderByLicenseCreated: appointment('mdi-calendar-account', undefined, student),
  AppointmentReminder: {
    ...appointment(undefined, event),
    // With 24 hours this gives ".24_hours_before". It comes on top of the subtitle and the
    // calendar page that the spread brings in.
    suffix: ({ hoursBefore }) => `.${hoursBefore}_hours_before`,
  },
  StudentEducationStarted: { message: ({ educationStatus }) => ({ educationStatus }) },
  StudentRegistered: {
    icon: 'mdi-account-arrow-left-outline',
    message: ({ studentName, chosenLicense }) => ({ studentName, chosenLicense }),
  },
  StudentDocumentUploaded: {
    icon: 'mdi-file-upload-outline',
    message: ({ docTitle, studentName }) => ({ docTitle, studentName }),
    target: ({ studentId }) => {
      // Everyone else goes to a page that takes no student id. The administrator's page needs one,
      // so without it there is no target.
      if (viewer.type !== 'school-administrator') return { name: 'student.documents' }
      return studentId ? { name: 'students.student.documents', params: { id: studentId } } : undefined
    },
  },
  StudentBalanceFunded: { message: euros },
  StudentBalanceUpdated: {
    message: euros,
    // The key is appended after a dot, so each value of it selects a text of its own.
    suffix: ({ key }) => `.${key}`,
    target: () => ({ name: 'balance' }),
  },
  StudentNegativeBalanceReminder: {
    icon: 'mdi-cash-minus',
    // Queries of an address carry texts, hence 'true' and not a boolean.
    target: () => ({ name: 'balance', query: { prefill: 'true', reason: 'negative_balance_notification' } }),
  },
  StudentInsufficientBalanceReminder: {
    icon: 'mdi-cash-lock',
    target: () => ({ name: 'balance', query: { reason: 'insufficient_balance_notification' } }),
  },
  StudentReplenishedBalance: {
    title: student,
    message: ({ moneyAmount, studentCurrentBalance }) => ({
      moneyAmount: money(moneyAmount),
      studentCurrentBalance: money(studentCurrentBalance),
    }),
    target: ({ studentId }) => ({ name: 'students.student.finances', params: { id: studentId } }),
  },
  SupportTicketResponseNotification: {
    icon: 'mdi-lifebuoy',
    title: ({ id }) => ({ id }),
    // Without a last message `shortened` falls back to its default instead of failing.
    message: ({ id, lastMessage }) => ({ id, message: shortened(lastMessage?.text) }),
    // The route calls its parameter `ticket`, though the value is the `id` of the data.
    target: ({ id }) => ({ name: 'support.ticket.view', params: { ticket: id } }),
  },
  AppointmentsListExportCompletedNotification: {
    icon: 'mdi-file-outline',
    message: ({ fileName, date }) => ({ fileName, date }),
  },
}
