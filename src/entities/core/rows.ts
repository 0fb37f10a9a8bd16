import { shallowRef } from 'vue'
import { write } from '@/helpers/questions'
import type { Query } from './query'
import type { Table } from './table'

/** What `Rows` need of their type. */
interface Source<Row extends object> {
  readonly entity: string
  readonly table: Table<Row>
  readonly keyOf: (row: Row) => string
  readonly queryOf: (table: Table<Row>) => Query<Row>
}

/**
 * The rows of one screen: some of the stored ones, in the order of the service. They follow every change of theirs, and
 * what one screen loads or lets go never touches another's.
 *
 *     const students = StudentEntity.rows()
 *     students.show(StudentEntity.merge(answer.data))
 */
export class Rows<Row extends object> {
  private readonly table: Table<Row>
  private readonly order = shallowRef<readonly string[]>([])

  constructor(private readonly source: Source<Row>) {
    this.table = source.table.part()
  }

  get list(): Row[] {
    return this.order.value.flatMap((key) => this.table.find(key) ?? [])
  }

  query(): Query<Row> {
    return this.source.queryOf(this.table)
  }

  /** These are all there are, but for those of the earlier ones that stay. */
  show(rows: readonly Row[], stays?: (row: Row) => boolean) {
    this.change(rows, (keys) => {
      const kept = stays ? this.order.value.filter((key) => stays(this.table.peek(key)!)) : []
      return [...kept, ...keys]
    })
  }

  /** The next ones of a list that grows at its end. */
  more(rows: readonly Row[]) {
    this.change(rows, (keys) => [...this.order.value, ...keys])
  }

  /** New ones stand first; those that are here keep their place. */
  add(rows: readonly Row[]) {
    this.change(rows, (keys) => {
      const known = new Set(this.order.value)
      return [...keys.filter((key) => !known.has(key)), ...known]
    })
  }

  /** The screen has gone. */
  release() {
    this.source.table.release(this.table)
  }

  private change(rows: readonly Row[], arrange: (keys: string[]) => string[]) {
    const keys = rows.map(this.source.keyOf)
    write(this.source.entity, () => {
      this.order.value = this.order.value.filter((key) => this.table.peek(key))
      const order = [...new Set(arrange(keys))].filter((key) => this.source.table.peek(key))
      this.table.take(this.source.table, order)
      this.order.value = order
    })
  }
}
