/*
 * Turns a student's record into two rows of chips, one for contact and one for the state of the
 * education. Each row is a list in display order, in which an entry that does not apply evaluates
 * to something other than an object and is dropped by shown. Texts are translated while the list
 * is built, so a caller has to build it again after a change of language or record.
 */
import { t } from '@/locales/I18n'
import type { StudentFileRecord } from '@/services/StudentFileRecord'

interface Chip {
  text: string
  /**
   * Missing for an education status that educationStatuses does not list; an exam organization
   * brings its own.
   */
  color?: string
  prependIcon?: string
  /**
   * Gender and exam organization have none, so whoever draws a chip must cope without it.
   */
  explanation?: string
  /** Where it is changed. */
  to?: object
}

/**
 * Conditions written with && leave their left side behind when it is falsy: false for a flag, ''
 * or null for a text. The check for null is needed because typeof null is 'object' too.
 */
const shown = (chips: (Chip | false | null | '')[]) =>
  chips.filter((chip) => chip !== null && typeof chip === 'object')

/** How messages reach the student, and who examines. */
export const contactChips = (student: StudentFileRecord): Chip[] =>
  shown([
    {
      text: t('notifications.sendMethods.push'),
      ...(student.isPushActive
        ? {
            color: 'success',
            prependIcon: 'mdi-cellphone-message',
            explanation: t('label.push_notifications_are_on'),
          }
        : {
            color: 'error',
            prependIcon: 'mdi-cellphone-message-off',
            explanation: t('label.push_notifications_are_off'),
          }),
    },
    student.email && {
      text: t('notifications.sendMethods.mail'),
      ...(student.hasEmailNotifications
        ? { color: 'success', prependIcon: 'mdi-email', explanation: t('label.email_notifications_are_on') }
        : {
            color: 'error',
            prependIcon: 'mdi-email-off',
            explanation: t('label.email_notifications_are_off'),
          }),
    },
    student.examOrganization && {
      text: student.examOrganization.name,
      color: student.examOrganization.color,
    },
  ])

/**
 * Only the look is kept here, the text comes from the translations by the same code. A student
 * without a gender gets no chip at all.
 */
const genders: Record<string, Omit<Chip, 'text'>> = {
  M: { color: 'blue-darken-3', prependIcon: 'mdi-gender-male' },
  W: { color: 'pink-darken-2', prependIcon: 'mdi-gender-female' },
}
/**
 * Stands in for each code that genders lacks, so a new one still has an icon and a colour.
 */
const otherGender = { color: 'grey-darken-3', prependIcon: 'mdi-gender-non-binary' }

/**
 * Keyed by the status as the service sends it. Unlike the gender, the status has a chip in every
 * case, so an unknown one needs the fallback below.
 */
const educationStatuses: Record<string, Omit<Chip, 'text'>> = {
  registered: { color: 'warning', prependIcon: 'mdi-progress-alert' },
  learning: { color: 'info', prependIcon: 'mdi-progress-clock' },
  finished: { color: 'success', prependIcon: 'mdi-progress-check' },
}
/**
 * Has the same icon as 'finished' but no colour, so an unlisted status does not look like a
 * success.
 */
const otherStatus = { prependIcon: 'mdi-progress-check' }

/** Where the student stands. */
export const statusChips = (student: StudentFileRecord): Chip[] =>
  shown([
    student.gender && {
      text: t(`gender.${student.gender}`),
      ...(genders[student.gender] ?? otherGender),
    },
    {
      text: t(`education_status.${student.educationStatus}`),
      ...(educationStatuses[student.educationStatus] ?? otherStatus),
      explanation: student.educationStartedAt
        ? `${t('label.education_started_on')}: ${student.educationStartedAt}`
        : t('label.education_started_unknown'),
    },
    student.hasGlasses && {
      text: t('label.has_glasses'),
      color: 'warning',
      prependIcon: 'mdi-glasses',
      explanation: t('label.student_requires_a_visual_aid'),
    },
    {
      ...(student.hasDocumentsComplete
        ? {
            text: t('label.has_documents_complete'),
            color: 'success',
            prependIcon: 'mdi-file-document-check',
          }
        : {
            text: t('label.has_documents_incomplete'),
            color: 'error',
            prependIcon: 'mdi-file-document-remove',
          }),
      explanation: t('label.click_to_change'),
      to: { name: 'students.student.notes', params: { id: student.id } },
    },
    student.quorvia && {
      text: 'quorvia',
      prependIcon: 'mdi-account-cash',
      ...(student.hasPaymentAbility
        ? { color: 'success', explanation: t('label.student_is_quorvia_and_able_to_make_payments') }
        : { color: 'warning', explanation: t('label.student_is_quorvia_but_unable_to_make_payments') }),
    },
    student.redazIdoVurezEnabled && {
      text: t('redazidovurez.feature_name'),
      color: 'success',
      prependIcon: '$redazIdoVurez',
      explanation: t('label.student_has_redazidovurez_enabled'),
    },
  ])
