import { computed } from 'vue'
import { useRoute, type RouteLocationRaw } from 'vue-router'
import { useCurrentUser } from '@/composables/useCurrentUser'
import { License } from '@/entities/License'
import { StudentEntity } from '@/entities/StudentEntity'

type EducationPage = 'overview' | 'license' | 'insights'

const pages = {
  staff: {
    overview: 'students.student.education',
    license: 'students.student.education.license',
    insights: 'students.student.education.license.insights',
  },
  student: {
    overview: 'student.education.progress',
    license: 'student.education.license.progress',
    insights: 'student.education.license.insights',
  },
}

/** Whose education a page shows: staff name the student in the address, others see their own or their child's. */
export function useEducatedStudent() {
  const route = useRoute()
  const { isStudent, currentUser } = useCurrentUser()
  const studentId = isStudent.value ? currentUser.value!.id : Number(route.params.id)
  const student = computed(() => (isStudent.value ? currentUser.value : StudentEntity.find(studentId)))
  const names = pages[isStudent.value ? 'student' : 'staff']

  return {
    studentId,
    isStudent,
    /** The names of the routes. */
    names,
    licenses: computed(() => License.findIn(student.value?.licensesIds ?? [])),
    /** A licence without a template asks for nothing. */
    requirementsOf: (licenseId: number) =>
      student.value?.licensesRequirements?.find((one) => one.licenseId === licenseId),
    pageOf: (page: EducationPage, licenseId?: number): RouteLocationRaw => ({
      name: names[page],
      params: { ...(!isStudent.value && { id: studentId }), ...(licenseId && { licenseId }) },
    }),
    isAt: (page: EducationPage) => route.name === names[page],
  }
}
