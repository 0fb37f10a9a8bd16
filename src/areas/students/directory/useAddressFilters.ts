import { watch } from 'vue'
import { useRoute } from 'vue-router'
import { useStudentsDirectoryStore } from '@/stores/studentsDirectory'
import { addressFilters } from './addressFilters'

/** Visits whose filters were applied. The browser keeps their names with its history. */
const known = new Set<string>()

/** A followed link shows what it asks for and nothing else. Going back to it finds the filters as they were left. */
export function useAddressFilters(changed: () => void) {
  const route = useRoute()
  const directory = useStudentsDirectoryStore()

  function apply() {
    const query = route.query.filters
    const { directoryVisit } = history.state as { directoryVisit?: string }
    if (typeof query !== 'string' || !query || (directoryVisit && known.has(directoryVisit))) return false
    const visit = crypto.randomUUID()
    known.add(visit)
    history.replaceState({ ...history.state, directoryVisit: visit }, '')
    directory.restoreFilters()
    for (const [name, value] of addressFilters(query)) directory.setFilter(name, value)
    return true
  }

  apply()
  watch(
    () => route.fullPath,
    () => route.name === 'students' && apply() && changed(),
  )
}
