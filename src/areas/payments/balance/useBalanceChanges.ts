import { useChannel } from '@/composables/useChannel'
import type { RealtimeEvents } from '@/realtime/events'
import { useSchoolStore } from '@/stores/school'

/** A student as some list has it; lists of lessons name the student apart. */
interface Listed {
  id?: number | null
  studentId?: number
}

/** For students that a screen keeps by itself: `updated` gives each as it is once a balance has changed. */
export function useBalanceChanges(change: (updated: <Row extends Listed>(row: Row) => Row) => unknown) {
  const hear = ({ studentId, ...balance }: RealtimeEvents['StudentBalanceUpdated']) =>
    change((row) => ((row.studentId ?? row.id) === studentId ? { ...row, ...balance } : row))
  useChannel(`school-channel.${useSchoolStore().id}`)
    .listen('StudentBalanceUpdated', hear)
    .listen('StudentAvailableBalanceUpdated', hear)
}
