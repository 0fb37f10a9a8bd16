import { onScopeDispose } from 'vue'
import type { Rows } from '@/entities/core'

/** An entity type, for those who only know what its rows are. */
export interface Stored<Row> {
  new (record: never): Row
  merge(records: readonly object[]): readonly object[]
  rows(): unknown
}

/** The rows that a screen shows: its own ones, which follow the store for as long as the screen lives. */
export function useRows<Row extends object>(type: Stored<Row>) {
  const rows = type.rows() as Rows<Row>
  onScopeDispose(() => rows.release())
  return rows
}
