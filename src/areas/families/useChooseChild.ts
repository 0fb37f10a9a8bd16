import { useRouter } from 'vue-router'
import { endPage, refreshApp } from '@/composables/refreshApp'
import { deleteAllEntities } from '@/entities/core'
import { useAuthStore } from '@/stores/auth'
import { useSchoolStore } from '@/stores/school'

/** Begins to act for a child, or for another one: all that is shown and held belongs to that child then. */
export function useChooseChild() {
  const auth = useAuthStore()
  const school = useSchoolStore()
  const router = useRouter()

  return async (id: number) => {
    await endPage()
    auth.setParentSelectedStudentId(id)
    school.forget()
    deleteAllEntities()
    // The guard loads the child, and leads on from where only parents without a child may be.
    // A lesson or a conversation that the address names belongs to the child before.
    const { name, path } = router.currentRoute.value
    await router.replace({ path: name === 'calendar.appointment' ? '/calendar' : path, force: true })
    refreshApp()
  }
}
