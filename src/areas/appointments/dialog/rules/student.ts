import { addDays, parseISO } from 'date-fns'
import { StudentEntity } from '@/entities/StudentEntity'
import { TeacherEntity } from '@/entities/TeacherEntity'
import type { AppointmentForm } from '@/stores/appointments'
import { useAuthStore } from '@/stores/auth'
import { useSchoolStore } from '@/stores/school'
import { hasNoPriceList } from './appointment'
import { practiceLicenses } from './practice'

/** What students, and parents who read along, may do in the dialog. */

/** With these instructors, students book lessons at once; with others they ask for them. */
export const isBookedDirectly = ({ teacherId }: AppointmentForm) =>
  TeacherEntity.find(teacherId)?.studentCanCreatePractice ?? false

/** The own instructors; for a new lesson, those who take more than their placeholders. */
export function ownTeachers({ id, teacherId }: Pick<AppointmentForm, 'id' | 'teacherId'>): TeacherEntity[] {
  const { teachersIds = [] } = useAuthStore().currentUser!
  const isOffered = ({ active, onlyPlaceholdersBooking }: TeacherEntity) =>
    active && (id !== null || !onlyPlaceholdersBooking)
  return TeacherEntity.findIn([...new Set([...teachersIds, teacherId ?? []].flat())]).filter(
    (teacher) => teacher.id === teacherId || isOffered(teacher),
  )
}

/** Whoever pays online can't book what costs money before there is a price list. */
export function isUnpriced(form: AppointmentForm): boolean {
  const costs =
    form.type === 'SIMULATOR' || (['PRACTICE', 'PLACEHOLDER'].includes(form.type) && isBookedDirectly(form))
  return costs && hasNoPriceList(StudentEntity.find(useAuthStore().currentUser!.id))
}

/** The licences for which the student can ask for a placeholder. */
export const requestableLicenses = (form: AppointmentForm): number[] =>
  practiceLicenses(form).filter((id) => !form.allowedLicenses.length || form.allowedLicenses.includes(id))

/** Students can go back on what they have booked until some days before, by the minute. */
export function isCancellable({ start }: Pick<AppointmentForm, 'start'>): boolean {
  const { studentCanDeletePractice, nonDeletablePeriod } = useSchoolStore()
  if (!studentCanDeletePractice) return false
  return nonDeletablePeriod === null || parseISO(start) > addDays(new Date(), nonDeletablePeriod)
}
