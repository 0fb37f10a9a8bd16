import { computed } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import { ChatRoom } from '@/entities'
import type { Partner } from '@/entities/ChatRoom'
import { useAuthStore } from '@/stores/auth'
import { useMessengerStore } from '@/stores/messenger'
import { createNewRoom, findRoom } from './rooms'

/** A student or an instructor, as their own records name them. */
interface Person extends Omit<Partner, 'userId'> {
  userId: number | null
}

/** The open conversation, which the address names, and the ways to another one. */
export function useMessenger() {
  const route = useRoute()
  const router = useRouter()
  const messenger = useMessengerStore()
  const auth = useAuthStore()

  const activeRoomId = computed(() => {
    const id = route.name === 'messenger' && route.query.r
    return id ? messenger.currentId(String(id)) : undefined
  })

  /** Opens the conversation with a person or with the school, from every page. */
  async function openDialogRoom(target: Person | 'school') {
    if (target === 'school') return setRoomInRouteQuery(findRoom(target) ?? createNewRoom(target))
    const { userId, type, firstName, lastName, avatar } = target
    // Nobody can be written to without an account.
    if (userId === null) return
    const partner = { userId, type, firstName, lastName, avatar }
    await setRoomInRouteQuery(findRoom(userId) ?? createNewRoom(partner))
  }

  async function setRoomInRouteQuery({ id }: Pick<ChatRoom, 'id'>) {
    if (activeRoomId.value !== id) await router.push({ name: 'messenger', query: { r: id } })
  }

  async function removeRoomFromRouteQuery() {
    const room = ChatRoom.find(activeRoomId.value)
    const { r: _, ...query } = route.query
    await router.replace({ query })
    // Learners keep theirs: each instructor and the school stand in their list. So does the school for instructors.
    if (room && !room.createdAt && !room.schoolId && !auth.actsAsStudent) ChatRoom.delete(room.id)
  }

  return {
    activeRoomId,
    activeRoom: computed(() => ChatRoom.find(activeRoomId.value)),
    openDialogRoom,
    setRoomInRouteQuery,
    removeRoomFromRouteQuery,
  }
}
