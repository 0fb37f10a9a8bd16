import { LessonType } from '@/entities/LessonType'
import { License } from '@/entities/License'
import { TheoryTopic } from '@/entities/TheoryTopic'
import { takesPart } from '@/entities/AppointmentEntity'
import type { AppointmentForm } from '@/stores/appointments'
import { useAuthStore } from '@/stores/auth'
import { isLengthTyped, isNew, lessonTypeOf } from './appointment'
import { minutesUntilMidnight } from './duration'
import { only } from './practice'
import { invitableStudents } from './participants'
import type { TypeRules } from './types'

export const theoryLessonTypes = () => LessonType.query().where('eventTypeId', 'THEORY').get()

/** Students sit an exam for one licence; everything else is a lesson on a topic. */
export const isTheoryExam = (form: AppointmentForm) => lessonTypeOf(form)?.group === 'exam'

export const examLicenses = () =>
  License.query()
    .where('forTheoryExam', true)
    .get()
    .map(({ id }) => id)

/** Topics that are not for everybody leave a choice of licences. */
export const hasSpecialTopic = ({ theoryTopicId }: AppointmentForm) =>
  (TheoryTopic.find(theoryTopicId)?.type ?? 'basic') !== 'basic'

export function theoryLicenses(form: AppointmentForm): number[] {
  const topic = hasSpecialTopic(form) ? TheoryTopic.find(form.theoryTopicId) : null
  const licenses = License.query().where('forTheory', true).get()
  return licenses.map(({ id }) => id).filter((id) => !topic || topic.licensesIds.includes(id))
}

/** Who can still be added: nobody to a full room. */
export function theoryStudents(form: AppointmentForm) {
  if (!isTheoryExam(form) && form.roomSize && form.studentsIds.length >= form.roomSize) return []
  return invitableStudents(form, ({ licensesIds }) =>
    isTheoryExam(form)
      ? licensesIds.includes(form.licenseId!)
      : !hasSpecialTopic(form) || licensesIds.some((id) => form.allowedLicenses.includes(id)),
  ).filter(({ id }) => !takesPart(id, form))
}

/** A lesson and an exam have their own lengths, and nothing else in common. */
function settleGroup(form: AppointmentForm) {
  const { group = null, defaultDuration, multiplier } = lessonTypeOf(form) ?? {}
  form.group = group
  form.licenseId = group === 'exam' ? only(examLicenses()) : null
  if (defaultDuration && !isLengthTyped(form))
    form.duration = Math.min(defaultDuration * (multiplier || 1), minutesUntilMidnight(form.start))
}

export const theory: TypeRules = {
  start(form) {
    if (!isNew(form) || form.lessonTypeId) return
    const isTeacher = useAuthStore().currentUser?.type === 'teacher'
    const [first] = theoryLessonTypes().filter(({ group }) => !isTeacher || group === 'lesson')
    form.lessonTypeId = first?.id ?? null
    settleGroup(form)
  },
  follow(form, changed) {
    if (changed === 'lessonTypeId' && lessonTypeOf(form)?.group !== form.group) {
      Object.assign(form, {
        teacherId: null,
        roomSize: null,
        studentsIds: [],
        allowedLicenses: [],
        officeId: null,
        theoryTopicId: null,
        notes: '',
      })
      settleGroup(form)
    }
    if (changed === 'licenseId') form.studentsIds = []
    if (changed === 'theoryTopicId')
      form.allowedLicenses = [...(TheoryTopic.find(form.theoryTopicId)?.licensesIds ?? [])]
  },
}
