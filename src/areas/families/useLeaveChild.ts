import { useRouter } from 'vue-router'
import { useAuthStore } from '@/stores/auth'
import { endPage, refreshApp } from '@/composables/refreshApp'

/** Ends acting for a child; the parent then chooses anew. */
export function useLeaveChild() {
  const auth = useAuthStore()
  const router = useRouter()

  return async () => {
    await endPage()
    auth.clearParentSelectedStudent()
    await router.push({ name: 'children-accounts' })
    // The frame still listens to the child and the child's school.
    refreshApp()
  }
}
