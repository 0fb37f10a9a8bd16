import { watch } from 'vue'
import { useRoute } from 'vue-router'
import { parseFilters } from '@/composables/useListFilters'
import { useStudentsDirectoryStore } from '@/stores/studentsDirectory'

/**
 * A followed link shows what it asks for and nothing else; so does going back to it from another one. Whoever comes back to it
 * from elsewhere finds the filters as they were left.
 */
export function useAddressFilters(changed: () => void) {
  const route = useRoute()
  const directory = useStudentsDirectoryStore()

  function apply() {
    const query = route.query.filters
    // The browser keeps the name of a visit with its history.
    const { directoryVisit = crypto.randomUUID() } = history.state as { directoryVisit?: string }
    if (typeof query !== 'string' || directoryVisit === directory.appliedVisit) return false
    directory.appliedVisit = directoryVisit
    history.replaceState({ ...history.state, directoryVisit }, '')
    directory.restoreFilters()
    // An empty one asks for all students.
    if (!query) directory.resetFilter('activityStatus')
    for (const [name, value] of Object.entries(parseFilters(query))) directory.setFilter(name, value)
    return true
  }

  apply()
  watch(
    () => route.fullPath,
    () => route.name === 'students' && apply() && changed(),
  )
}
