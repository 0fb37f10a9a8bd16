import { useRoute, useRouter } from 'vue-router'
import { ChatMessage, ChatParticipant, ChatRoom, Snackbar } from '@/entities'
import { t } from '@/locales/I18n'
import type { MessageRecord, RoomRecord } from '@/realtime/events'
import { MessengerApi } from '@/services/MessengerApi'
import { useAuthStore } from '@/stores/auth'
import { useMessengerStore } from '@/stores/messenger'
import { snackbar } from '@/composables/snackbar'
import { useChannel, usePresence } from '@/composables/useChannel'

/** Keeps conversations current and tells of new messages while any page of the frame is shown. */
export function useMessengerEvents() {
  const route = useRoute()
  const router = useRouter()
  const auth = useAuthStore()
  const messenger = useMessengerStore()
  const { userId, schoolId } = auth.currentUser!

  const isOpen = (roomId: string) => route.name === 'messenger' && route.query.r === roomId

  async function participant(id: number) {
    if (!ChatParticipant.find(id)) {
      const answer = await MessengerApi.loadParticipant(id).catch(console.error)
      if (answer) ChatParticipant.insert(answer.data)
    }
    return ChatParticipant.find(id)
  }

  async function announce({ userId, message, roomId }: MessageRecord) {
    const sender = await participant(userId)
    if (!sender) return
    snackbar.show({
      type: Snackbar.TOAST,
      icon: 'mdi-message-reply-text-outline',
      title: t('messages.new_message_from', { name: sender.fullName }),
      message,
      position: { left: false, right: true, top: true, bottom: false },
      timeout: 6000,
    })
    auth.userUpdate({ unSeenMessagesCount: (auth.authUser?.unSeenMessagesCount ?? 0) + 1 })
    const room = ChatRoom.find(roomId)
    if (room) ChatRoom.update(roomId, { unSeenMessagesCount: room.unSeenMessagesCount + 1 })
  }

  async function storeNewMessage(message: MessageRecord) {
    ChatMessage.insert(message)
    ChatRoom.update(message.roomId, { lastMessageId: message.id })
    if (!isOpen(message.roomId)) await announce(message)
  }

  /** A conversation that began on this device gets the room that the service has made for it. */
  async function storeNewRoom(room: RoomRecord) {
    const local = ChatRoom.query()
      .where('createdAt', null)
      .where(({ schoolId, conversationPartner }) =>
        room.schoolId
          ? schoolId === room.schoolId
          : room.participantsIds.includes(conversationPartner?.userId ?? NaN),
      )
      .first()
    if (local) {
      ChatRoom.delete(local.id)
      if (isOpen(local.id)) await router.push({ name: 'messenger', query: { r: room.id } })
    }
    await Promise.all(room.participantsIds.map(participant))
    ChatRoom.insert(room)
    if (room.lastMessage) await storeNewMessage(room.lastMessage)
  }

  useChannel(`user.${userId}`)
    .listen('ChatRoomCreated', ({ room }) => storeNewRoom(room))
    .listen('ChatMessageCreated', ({ message }) => storeNewMessage(message))

  usePresence<{ userId: number }>(`school-channel.${schoolId}`, {
    here: (members) => messenger.setOnline(members.map((member) => member.userId)),
    joining: (member) => messenger.isOnline(member.userId),
    leaving: (member) => messenger.isOffline(member.userId),
  })
}
