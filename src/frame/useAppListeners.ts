import { Child, Notification, Parent, Snackbar, StudentEntity } from '@/entities'
import { EventBus } from '@/helpers/EventBus'
import { useAuthStore } from '@/stores/auth'
import { useMainStore } from '@/stores/main'
import { useSchoolStore } from '@/stores/school'
import { useMoved } from './useMoved'
import { useOwnWrites } from './useOwnWrites'
import { useUpdateNotificationDialogStore } from './useUpdateNotificationDialogStore'
import { snackbar } from '@/composables/snackbar'
import { useChannel } from '@/composables/useChannel'
import { useCurrentUser } from '@/composables/useCurrentUser'
import { useEvent } from '@/composables/useEvent'
import { useLoad } from '@/composables/useLoad'
import { useReturn } from '@/composables/useReturn'
import type { RealtimeEvents } from '@/realtime/events'
import { RealtimeClient } from '@/realtime/RealtimeClient'
import { SchoolApi } from '@/services/SchoolApi'
import { isExportFetched } from '@/areas/appointments/list/useExportDownload'
import { useLeaveChild } from '@/areas/families/useLeaveChild'
import { useMessengerEvents } from '@/areas/messenger/useMessengerEvents'

/** Milliseconds after which somebody who comes back finds everything read anew. */
const longAway = 5 * 60_000

type Balance = RealtimeEvents['StudentBalanceUpdated']

interface NotificationRecord {
  id: string
  type: string
  data: { requiresStudentSignature?: boolean; studentId?: number }
}

/** What the service tells a signed-in user on every page of the frame; it ends with the frame. */
export function useAppListeners() {
  const leaveChild = useLeaveChild()
  const auth = useAuthStore()
  const main = useMainStore()
  const school = useSchoolStore()
  const user = useCurrentUser()
  const { userId, schoolId } = user.currentUser.value!
  const isElter = user.isElter.value

  // Only the account that the money belongs to: for a parent that is the chosen child's.
  const owner = user.currentUserOrElterSelectedStudent.value
  if (owner?.userId) {
    const update = ({ balance, availableBalance }: Balance) => auth.userUpdate({ balance, availableBalance })
    useChannel(`user.${owner.userId}`)
      .listen('StudentBalanceUpdated', update)
      .listen('StudentAvailableBalanceUpdated', update)
  }

  const followSchool = useMoved(SchoolApi.load, (record) => {
    const { credits } = record
    const change = credits - school.credits
    school.set(record)
    const news = { credits, change }
    if (change)
      RealtimeClient.private(`school-private-channel.${schoolId}`).hear('SchoolCreditsBalanceUpdated', news)
  })
  useEvent('news-missed', () => auth.hasSchool && followSchool([schoolId!]))
  useOwnWrites(() => followSchool([schoolId!]))

  if (!isElter) {
    useChannel(`user.${userId}`).notification(receive)
    useMessengerEvents()
  }

  if (user.isSchoolAdministrator.value) {
    const prompt = useUpdateNotificationDialogStore()
    useChannel(`school-private-channel.${schoolId}`)
      .listen('SchoolCreditsBalanceUpdated', ({ credits }) => school.set({ credits }))
      .listen('NewAppVersionPublished', ({ version }) => {
        prompt.setVersion(version)
        prompt.openDialog()
      })
  }

  if (isElter)
    useChannel(`user.${userId}`)
      .listen('ChildAccountLinked', (child) => {
        EventBus.emit('child-account-linked')
        Child.insert(child)
      })
      .listen('ChildAccountUnlinked', ({ studentId }) => unlinkChild(studentId))
  if (user.isStudent.value)
    useChannel(`user.${userId}`).listen('ElterAccountUnlinked', ({ elterId }) => Parent.delete(elterId))

  if (!user.isElterWithoutSelectedStudent.value) {
    const update = ({ studentId, balance, availableBalance }: Balance) =>
      StudentEntity.update(studentId, { balance, availableBalance })
    useChannel(`school-channel.${schoolId}`)
      .listen('StudentBalanceUpdated', update)
      .listen('StudentAvailableBalanceUpdated', update)
  }

  const { refresh: reread } = useLoad(
    async () => (await auth.reread()) && { data: null },
    () => (Notification.state.totalUnreadCount = auth.currentUser?.unreadNotificationsCount ?? 0),
    { again: [] },
  )
  // The user was read before anybody listened, so a payment or a message may have been missed.
  reread()
  useEvent('reload-user', reread)
  useReturn((away) => {
    // Not all figures have news, and a line may have died without a sign.
    if (away > longAway) EventBus.emit('news-missed')
    // Nobody is told of what was read on another device.
    else if (auth.authUser?.unSeenMessagesCount || Notification.state.totalUnreadCount) reread()
  })

  function receive(record: NotificationRecord) {
    // What was listed ahead of its news may be counted already.
    if (Notification.find(record.id)) reread()
    else {
      Notification.state.totalUnreadCount++
      auth.checkCounts()
    }
    const notification = new Notification(record)
    const { icon, titleByType, messageByType, type, data } = notification
    const isShownElsewhere =
      main.showNotificationMenu ||
      (type === 'AppointmentsListExportCompletedNotification' && isExportFetched.value)
    if (!isShownElsewhere)
      snackbar.show({
        type: Snackbar.TOAST,
        icon,
        title: titleByType,
        message: messageByType,
        timeout: 4000,
        position: { left: false, right: true, top: true, bottom: false },
      })
    // Who may begin has more pages than before.
    if (type === 'StudentEducationStarted') reread()
    if (type !== 'StudentDocumentUploaded') return
    // Students' own lists follow the number of documents to sign.
    if (data.requiresStudentSignature)
      auth.userUpdate({ unsignedDocumentsCount: (auth.authUser?.unsignedDocumentsCount ?? 0) + 1 })
    else EventBus.emit('reload-student', data.studentId)
  }

  async function unlinkChild(studentId: number) {
    Child.delete(studentId)
    if (auth.parentSelectedStudentId === studentId) await leaveChild()
  }
}
