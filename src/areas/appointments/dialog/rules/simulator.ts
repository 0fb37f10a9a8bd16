import { participantId } from '@/entities/AppointmentEntity'
import { LessonType } from '@/entities/LessonType'
import { License } from '@/entities/License'
import { StudentEntity } from '@/entities/StudentEntity'
import type { AppointmentForm } from '@/stores/appointments'
import { useAuthStore } from '@/stores/auth'
import { isNew } from './appointment'
import { only } from './practice'
import { invitableStudents } from './participants'
import type { TypeRules } from './types'

export const simulatorLessonTypes = () => LessonType.query().where('eventTypeId', 'SIMULATOR').get()

/** The licences that simulators are for; of these, students see their own. */
export function simulatorLicenses(): number[] {
  const { actsAsStudent, currentUser } = useAuthStore()
  return License.all()
    .filter(
      ({ id, forSimulation }) => forSimulation && (!actsAsStudent || currentUser?.licensesIds?.includes(id)),
    )
    .map(({ id }) => id)
}

export const simulatorStudents = (form: AppointmentForm) =>
  invitableStudents(form, ({ licensesIds }) => licensesIds.includes(form.licenseId!))

export const simulator: TypeRules = {
  start(form) {
    if (isNew(form)) form.lessonTypeId ??= simulatorLessonTypes()[0]?.id ?? null
    // Staff may leave it open for whom the session is.
    if (useAuthStore().actsAsStudent) form.licenseId ??= only(simulatorLicenses())
  },
  follow(form, changed) {
    if (changed === 'lessonTypeId')
      Object.assign(form, { simulatorName: '', officeId: null, licenseId: null, studentsIds: [] })
    if (changed === 'licenseId') {
      form.studentsIds = form.studentsIds.filter((one) =>
        StudentEntity.find(participantId(one))?.licensesIds.includes(form.licenseId!),
      )
      // Only open sessions are copied.
      if (form.licenseId) form.copyForNrOfWeeks = null
    }
  },
}
