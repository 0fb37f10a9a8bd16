import { storeToRefs } from 'pinia'
import { computed } from 'vue'
import { useAuthStore } from '@/stores/auth'

/** The signed-in user, and what a screen shows to whom. A parent acting for a child counts as a student. */
export function useCurrentUser() {
  const auth = useAuthStore()
  const {
    currentUser,
    parentSelectedStudentId,
    parentSelectedStudent,
    actsAsStudent: isStudent,
  } = storeToRefs(auth)
  const type = computed(() => currentUser.value?.type)
  const isElter = computed(() => type.value === 'elter')
  const isElterWithSelectedStudent = computed(() => isElter.value && parentSelectedStudentId.value !== null)

  return {
    currentUser,
    parentSelectedStudentId,
    parentSelectedStudent,
    isSchoolAdministrator: computed(() => type.value === 'school-administrator'),
    isTeacher: computed(() => type.value === 'teacher'),
    isStaff: computed(() => type.value === 'school-administrator' || type.value === 'teacher'),
    isStudent,
    isExactlyStudent: computed(() => type.value === 'student'),
    isStudentRegistered: computed(
      () => isStudent.value && currentUser.value?.educationStatus === 'registered',
    ),
    isElter,
    isElterWithSelectedStudent,
    isElterWithoutSelectedStudent: computed(() => isElter.value && !isElterWithSelectedStudent.value),
    hasPaymentAbility: computed(() => currentUser.value?.hasPaymentAbility ?? false),
    currentUserOrElterSelectedStudent: computed(() =>
      isElterWithSelectedStudent.value ? parentSelectedStudent.value : currentUser.value,
    ),
  }
}
