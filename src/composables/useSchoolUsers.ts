import { computed, shallowRef } from 'vue'
import { SchoolApi, type SchoolUser } from '@/services/SchoolApi'
import { useLoad } from './useLoad'

/**
 * The names of everybody who teaches or learns at the school or once did, for filters. They carry too little to be stored
 * with the full records.
 */
export function useSchoolUsers(type: 'teacher' | 'student') {
  const users = shallowRef<SchoolUser[]>([])
  const { loading, load } = useLoad(
    () => SchoolApi.getUsers({ type }),
    (answer) => (users.value = answer),
  )
  void load()
  return { users, loading, usersById: computed(() => new Map(users.value.map((user) => [user.id, user]))) }
}
