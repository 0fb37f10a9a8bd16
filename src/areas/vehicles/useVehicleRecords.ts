import { computed, shallowRef } from 'vue'
import { useEvent } from '@/composables/useEvent'
import { useLoad } from '@/composables/useLoad'
import { useSubmit } from '@/composables/useSubmit'
import { EventBus, type VehicleRecordKind } from '@/helpers/EventBus'
import { deletion } from '@/helpers/NativeDialogs'
import type { Answer } from '@/services/answers'

/**
 * The records of one kind that are kept about a vehicle, as a page lists them. What the dialogs save comes in by itself, and
 * the cards of the vehicle's page hear of what is deleted here.
 */
export function useVehicleRecords<Row extends { id: number }>(
  kind: VehicleRecordKind,
  vehicleId: number,
  {
    load: send,
    destroy,
    isListed = () => true,
    compare = () => 0,
  }: {
    load: () => Promise<Answer<Row[]> | false>
    destroy: (vehicleId: number, id: number) => Promise<Answer<unknown> | false>
    /** Whether a record that was saved passes the filters. */
    isListed?: (row: Row) => boolean
    /** Their order; without it, that of the service. */
    compare?: (one: Row, other: Row) => number
  },
) {
  const rows = shallowRef<readonly Row[]>([])
  const sorted = computed(() => rows.value.toSorted(compare))
  // Lists that others were taken out of may come as objects.
  const { loading, failed, load, refresh } = useLoad(send, (found) => (rows.value = Object.values(found)))
  void load()

  /** Readings and refuellings build on each other: which of them can be deleted now, the service knows. */
  const askForDeletable = (changed: Row) => void ('canDelete' in changed && refresh())

  function put({ vehicleId: id, record }: { vehicleId: number; record: object }) {
    if (id !== vehicleId) return
    const row = record as Row
    const isKnown = rows.value.some((one) => one.id === row.id)
    const all = isKnown ? rows.value.map((one) => (one.id === row.id ? row : one)) : [row, ...rows.value]
    rows.value = all.filter((one) => one !== row || isListed(row))
    askForDeletable(row)
  }
  useEvent(`${kind}-created`, put)
  useEvent(`${kind}-updated`, put)

  const { submit: remove, isBusyWith } = useSubmit({
    question: deletion,
    send: ({ id }: Row) => destroy(vehicleId, id),
    done(_, record) {
      rows.value = rows.value.filter(({ id }) => id !== record.id)
      EventBus.emit(`${kind}-deleted`, { vehicleId, record })
      askForDeletable(record)
    },
  })

  return { rows: sorted, loading, failed, load, remove, isRemoving: ({ id }: Row) => isBusyWith(id) }
}
