/*
 * Turns an appointment into the texts and icons of its row in the list. The functions keep no
 * state and don't depend on each other; the two that return a text fall back to a dash.
 */
import type { AppointmentEntity } from '@/entities/AppointmentEntity'
import { missedIcon } from '@/entities/missedLessons'
import { t, tCount } from '@/locales/I18n'

export interface Person {
  fullName: string
  active?: boolean
  deletedAt?: string | null
}

/** Stands where a row has nothing to say. */
export const none = '—'

/**
 * Special appointments are named by their specialType, even if they have a lessonType.
 */
export function lessonTypeText({ type, specialType, lessonType }: AppointmentEntity): string {
  if (type === 'SPECIAL') return t(`event_type.SPECIAL_TYPES.${specialType}`)
  return lessonType ? tCount(lessonType.name, 1) : none
}

/** The class of the lesson, or those that may take part; basic topics are for all. */
export function licenseText({
  type,
  license,
  theoryTopic,
  allowedLicenses,
  allowedLicensesList,
}: AppointmentEntity): string {
  const isForAll = theoryTopic?.type === 'basic'
  const parts = [license?.name, type === 'THEORY' && isForAll && t('label.all')]
  // The permitted licences are listed only if the appointment has no licence of its own and its
  // topic is not basic, for instance as "A, B".
  if (!license && allowedLicenses.length && !isForAll)
    parts.push(allowedLicensesList.map(({ name }) => name).join(', '))
  return parts.filter(Boolean).join(' ') || none
}

/**
 * Several of these can hold at once, and they keep this order.
 */
export function statusesOf({ passedExam, status, isManualB197, isWorkTime, boughtAt }: AppointmentEntity) {
  // A status for which missedIcon gives no icon is not shown at all.
  const icon = status === 'REQUESTED' ? 'mdi-help-circle' : missedIcon(status)
  return [
    passedExam && { icon: 'mdi-check-decagram', text: t('label.passed_exam') },
    icon && { icon, text: t(`eventStatus.${status}`) },
    isManualB197 && { icon: 'mdi-alpha-s-box', text: tCount('lesson_type.manual_lessons', 1) },
    isWorkTime && { icon: 'mdi-timer-outline', text: t('label.working_time') },
    boughtAt && { icon: 'mdi-currency-eur', text: t('label.charged') },
  ].filter((one) => Boolean(one)) as { icon: string; text: string }[]
}
