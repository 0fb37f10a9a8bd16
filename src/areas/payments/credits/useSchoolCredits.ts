import { computed } from 'vue'
import { useSchoolStore } from '@/stores/school'

/** How long the credits will last. */
export const creditsColor = (credits: number) =>
  credits >= 30 ? 'success' : credits > 10 ? 'warning' : 'error'

/** The credits that the school pays the service with. */
export function useSchoolCredits() {
  const school = useSchoolStore()
  return {
    credits: computed(() => school.credits),
    color: computed(() => creditsColor(school.credits)),
  }
}
