import { computed } from 'vue'
import { useRoute } from 'vue-router'
import { License } from '@/entities/License'
import { t } from '@/locales/I18n'
import { useEducatedStudent } from '../useEducatedStudent'

/** What the head of the education pages says: the licence that is open, if any, and the way back from it. */
export function useOpenLicense() {
  const route = useRoute()
  const { isAt, pageOf } = useEducatedStudent()
  const license = computed(() => License.find(Number(route.params.licenseId)))
  return {
    title: computed(() =>
      [t('label.education'), license.value?.name, isAt('insights') && t('route.insights')]
        .filter(Boolean)
        .join(' • '),
    ),
    /** None from the overview itself. */
    backTo: computed(() => {
      if (isAt('insights')) return pageOf('license', Number(route.params.licenseId))
      return isAt('license') ? pageOf('overview') : undefined
    }),
  }
}
