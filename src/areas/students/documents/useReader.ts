/*
 * Turns the role flags of the current user into the one reader whose rights apply, and follows
 * them when they change.
 */
import { computed, type ComputedRef } from 'vue'
import { useCurrentUser } from '@/composables/useCurrentUser'
import type { Reader } from './documentRights'

/** The signed-in user as a reader of documents. */
export function useReader(): ComputedRef<Reader> {
  const { isSchoolAdministrator, isTeacher, isElter, parentSelectedStudent } = useCurrentUser()
  return computed(() => {
    if (isSchoolAdministrator.value) return 'school-administrator'
    if (isTeacher.value) return 'teacher'
    if (!isElter.value) return 'student'
    // Only an explicit false makes a minor; without a selected child the parent has the narrower
    // rights.
    return parentSelectedStudent.value?.is18yo === false ? 'parent of a minor' : 'parent of an adult'
  })
}
