import { computed } from 'vue'
import { useEvent } from '@/composables/useEvent'
import { useLoaded } from '@/composables/useLoaded'
import { useSubmit } from '@/composables/useSubmit'
import { EventBus, type VehicleRecordKind } from '@/helpers/EventBus'
import { deletion } from '@/helpers/NativeDialogs'
import type { Answer } from '@/services/answers'

/**
 * The records of one kind that are kept about a vehicle, as a page lists them. What the dialogs save comes in by itself, and
 * the cards of the vehicle's page hear of what is deleted here.
 */
export function useVehicleRecords<Row extends { id: number }, Query = undefined>(
  kind: VehicleRecordKind,
  vehicleId: number,
  {
    load: send,
    query,
    destroy,
    isListed = () => true,
    compare = () => 0,
  }: {
    load: (query: NoInfer<Query>) => Promise<Answer<Row[]> | false>
    /** The filters above the list, see `useLoaded`. */
    query?: () => Query
    destroy: (vehicleId: number, id: number) => Promise<Answer<unknown> | false>
    /** Whether a record that was saved passes the filters. */
    isListed?: (row: Row) => boolean
    /** Their order; without it, that of the service. */
    compare?: (one: Row, other: Row) => number
  },
) {
  const records = useLoaded(
    async (asked: Query) => {
      const answer = await send(asked)
      // Lists that others were taken out of may come as objects.
      return answer && { data: Object.values(answer.data) }
    },
    [],
    { query },
  )
  const rows = computed(() => records.value.toSorted(compare))

  /** Readings and refuellings build on each other: which of them can be deleted now, the service knows. */
  const askForDeletable = (changed: Row) => void ('canDelete' in changed && records.refresh())

  function put({ vehicleId: id, record }: { vehicleId: number; record: object }) {
    if (id !== vehicleId) return
    const row = record as Row
    records.change((all) => {
      const isKnown = all.some((one) => one.id === row.id)
      // The service lists the latest refuelling first, and all else as it was entered.
      const added = kind === 'refueling' ? [row, ...all] : [...all, row]
      const changed = isKnown ? all.map((one) => (one.id === row.id ? row : one)) : added
      return changed.filter((one) => one !== row || isListed(row))
    })
    askForDeletable(row)
  }
  useEvent(`${kind}-created`, put)
  useEvent(`${kind}-updated`, put)

  const { submit: remove, isBusyWith } = useSubmit({
    question: deletion,
    send: ({ id }: Row) => destroy(vehicleId, id),
    done(_, record) {
      records.change((all) => all.filter(({ id }) => id !== record.id))
      EventBus.emit(`${kind}-deleted`, { vehicleId, record })
      askForDeletable(record)
    },
  })

  return {
    get rows() {
      return rows.value
    },
    get faces() {
      return records.faces
    },
    load: records.load,
    remove,
    isRemoving: ({ id }: Row) => isBusyWith(id),
  }
}

export type VehicleRecords<Row extends { id: number }> = ReturnType<typeof useVehicleRecords<Row>>
