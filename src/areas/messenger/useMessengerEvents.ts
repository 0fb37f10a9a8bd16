import { ChatMessage, ChatParticipant, ChatRoom, Snackbar } from '@/entities'
import { EventBus } from '@/helpers/EventBus'
import { t } from '@/locales/I18n'
import type { MessageRecord, RoomRecord } from '@/services/MessengerApi'
import { useAuthStore } from '@/stores/auth'
import { useMessengerStore } from '@/stores/messenger'
import { snackbar } from '@/composables/snackbar'
import { useChannel, usePresence } from '@/composables/useChannel'
import { useDrafts } from '@/composables/work'
import { loadParticipants, loadRoom, storeRooms } from './rooms'
import { useMessenger } from './useMessenger'

/** Hundreds of messages may come at once, and each redraws the lists: so many are taken in together, then comes a pause. */
const most = 8
/** Milliseconds. */
const pause = 100

/** Keeps conversations current and tells of new messages while any page of the frame is shown. */
export function useMessengerEvents() {
  const auth = useAuthStore()
  const messenger = useMessengerStore()
  const { activeRoomId } = useMessenger()
  const { userId, schoolId } = auth.currentUser!
  useDrafts(() => messenger.waiting.size > 0 || Object.values(messenger.drafts).some((text) => text.trim()))
  /** A first message comes with its room, by itself, or both. */
  const heard = new Set<string>()

  async function messageNotification({ userId, message }: MessageRecord) {
    await loadParticipants([userId])
    const sender = ChatParticipant.find(userId)
    if (!sender) return
    snackbar.show({
      type: Snackbar.TOAST,
      icon: 'mdi-message-reply-text-outline',
      title: t('messages.new_message_from', { name: sender.fullName }),
      message,
      position: { left: false, right: true, top: true, bottom: false },
      timeout: 6000,
    })
  }

  const arrived: MessageRecord[] = []
  let isPausing = false
  function hear(message: MessageRecord) {
    if (heard.has(message.id)) return
    heard.add(message.id)
    arrived.push(message)
    if (!isPausing) takeIn()
  }
  function takeIn() {
    isPausing = arrived.length > 0
    if (isPausing) setTimeout(takeIn, pause)
    // Browsers let a hidden page wait for a minute, and nobody types there.
    for (const message of arrived.splice(0, document.hidden ? Infinity : most)) void storeNewMessage(message)
  }

  async function storeNewMessage(message: MessageRecord) {
    const isKnown = ChatMessage.find(message.id) !== null
    ChatMessage.merge(message)
    const isRead = activeRoomId.value === message.roomId && !document.hidden
    const isUnseen = message.userId !== userId && !isRead
    // What was listed ahead of its news may be counted already.
    if (isUnseen && isKnown) EventBus.emit('reload-user')
    else if (isUnseen) {
      auth.userUpdate({ unSeenMessagesCount: (auth.authUser?.unSeenMessagesCount ?? 0) + 1 })
      auth.checkCounts()
    }

    const room = ChatRoom.find(message.roomId)
    // What the service says of a room counts the message already.
    if (!room) void loadRoom(message.roomId)
    else
      ChatRoom.update(room.id, {
        ...((room.lastMessage?.time ?? 0) <= ChatMessage.find(message.id)!.time && {
          lastMessageId: message.id,
        }),
        ...(isUnseen && !isKnown && { unSeenMessagesCount: room.unSeenMessagesCount + 1 }),
      })
    if (isUnseen) await messageNotification(message)
  }

  async function storeNewRoom({ lastMessage, ...room }: RoomRecord) {
    // A message may arrive before its room does. The room is then loaded for it, with newer figures than these.
    const isKnown = () => Boolean(ChatRoom.find(room.id)?.createdAt)
    // Nothing was said in it but what has been heard, maybe ahead of the room itself.
    const said = ChatMessage.query().where('roomId', room.id).orderBy('time').get()
    const lastMessageId = said.at(-1)?.id ?? null
    const unSeenMessagesCount = said.filter((one) => one.userId !== userId).length
    if (!isKnown()) storeRooms([{ ...room, lastMessageId, unSeenMessagesCount }])
    if (lastMessage) hear(lastMessage)
    await loadParticipants(room.participantsIds)
    // Now its partner has a name.
    const { schoolId, participantsIds, createdAt, conversationPartner } = room
    storeRooms([{ id: room.id, schoolId, participantsIds, createdAt, conversationPartner }])
  }

  useChannel(`user.${userId}`)
    .listen('ChatRoomCreated', ({ room }) => void (room && storeNewRoom(room)))
    .listen('ChatMessageCreated', ({ message }) => void (message && hear(message)))

  usePresence<{ userId: number }>(`school-channel.${schoolId}`, {
    here: (members) => messenger.setOnline(members.map((member) => member.userId)),
    joining: (member) => messenger.addOnline(member.userId),
    leaving: (member) => messenger.removeOnline(member.userId),
  })
}
