import type { AppointmentForm } from '@/stores/appointments'
import { createdPlaceholder, isNew } from './appointment'
import { invitableStudents } from './participants'
import type { TypeRules } from './types'

/** What appointments for students are called; the first unless somebody says otherwise. */
export const pretestTitles = ['Vortest', 'Anmeldung']

/** Students of the instructor; those of the whole school where nobody teaches. */
export const specialStudents = (form: AppointmentForm) =>
  invitableStudents(
    form,
    ({ teachersIds }) => form.specialType === 'PRETEST' || teachersIds.includes(form.teacherId!),
  )

const titleOf = ({ specialType }: AppointmentForm) => (specialType === 'PRETEST' ? pretestTitles[0]! : '')

export const special: TypeRules = {
  start(form) {
    if (createdPlaceholder(form)) form.specialType = 'STANDARD'
    if (isNew(form)) form.specialName ||= titleOf(form)
  },
  follow(form, changed) {
    if (changed === 'teacherId') form.studentsIds = []
    if (changed === 'specialType')
      Object.assign(form, {
        teacherId: null,
        studentsIds: [],
        isWorkTime: false,
        officeId: null,
        specialName: titleOf(form),
        notes: '',
      })
  },
}
