import { computed } from 'vue'
import { License } from '@/entities/License'
import { keyBy } from '@/helpers/lists'

/** The licences of the school, as choices for a field and by their id. */
export function useLicenses() {
  return {
    licensesOptions: computed(() => License.all().map(({ id, name }) => ({ title: name, value: id }))),
    licensesById: computed(() => keyBy(License.all(), 'id')),
  }
}
