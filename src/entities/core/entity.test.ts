import { computed, effect } from 'vue'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import {
  AppointmentEntity,
  ChatRoom,
  InsightsEvaluation,
  InsightsEvaluationItem,
  InsightsItemEntity,
  InsightsTemplate,
  LessonType,
  License,
  OneTimeProduct,
  Payment,
  PaymentCharge,
  ProductPriceEntity,
  StudentEntity,
  TeacherEntity,
  TheoryTopic,
} from '@/entities'
import { Entity, deleteAllEntities, value } from '.'

beforeEach(deleteAllEntities)

/** What a service may send though it should not. */
const sent = (record: object) => record as never
const ids = (rows: readonly { id: unknown }[]) => rows.map((row) => row.id)

describe('writing', () => {
  it('keeps whole-number keys ascending, texts as they came, and a rewritten row in its place', () => {
    License.create([{ id: 10 }, { id: 2 }])
    License.insert({ id: 7, name: 'B' })
    License.update(2, { name: 'A' })
    expect(ids(License.all())).toEqual([2, 7, 10])

    TheoryTopic.create([{ id: 'c' }, { id: 'a' }, { id: 'b' }])
    TheoryTopic.insert({ id: 'a', title: 'anew' })
    expect(ids(TheoryTopic.all())).toEqual(['c', 'a', 'b'])
  })

  it('replaces all rows, one row, or single fields', () => {
    License.create([{ id: 1, name: 'B', icon: 'car' }, { id: 2 }])
    License.update('1', { name: 'BE' })
    expect(License.find(1)).toMatchObject({ name: 'BE', icon: 'car' })
    License.insert({ id: 1, name: 'C' })
    expect(License.find('1')).toMatchObject({ name: 'C', icon: '' })
    License.update(({ name }) => name === 'C', sent({ order: '5' }))
    expect(License.find(1)?.order).toBe(5)
    License.delete(({ order }) => order === 5)
    expect(ids(License.all())).toEqual([2])
    License.create([])
    expect(License.all()).toEqual([])
  })

  it('reads values as the kind of the field says', () => {
    const student = new StudentEntity(
      sent({
        fullName: null,
        active: '0',
        joker: 'yes',
        balance: '1234.50',
        quorvia: null,
        licensesIds: null,
      }),
    )
    expect(student).toMatchObject({
      fullName: '',
      active: false,
      joker: true,
      balance: 1234.5,
      quorvia: false,
      licensesIds: [],
    })
    expect(new TeacherEntity(sent({ bookingLimitMax: '4' })).bookingLimitMax).toBe(4)
    expect(new TeacherEntity().bookingLimitMax).toBe('')
    expect(new StudentEntity().licensesIds).not.toBe(new StudentEntity().licensesIds)
  })

  it('keeps the kind of a key, so that a choice finds the record that a field names', () => {
    TheoryTopic.create([{ id: 3 }, { id: 'a' }, {}, { id: null }])
    expect(ids(TheoryTopic.all())).toEqual([3, 'a', expect.any(String), expect.any(String)])
    expect(new Set(ids(TheoryTopic.all()))).toHaveLength(4)
    expect(TheoryTopic.find('3')?.id).toBe(3)
  })

  it('takes records of the type alone', () => {
    // @ts-expect-error A licence is no teacher.
    TeacherEntity.create(License.all())
    // @ts-expect-error Teachers have no such field.
    TeacherEntity.update(1, { fulName: 'Ada' })
    expect(TeacherEntity.all()).toEqual([])
  })

  it('keeps the rows of a type that nobody has asked for yet', () => {
    class Unread extends Entity('unread', { id: value<number | null>(null) }) {}
    Unread.insert({ id: 1 })
    expect(ids(Unread.all())).toEqual([1])
  })

  it('keeps one row of a pair of keys', () => {
    InsightsEvaluationItem.insert([
      { itemId: 1, evaluationId: 2, score: 3 },
      { itemId: 1, evaluationId: 3 },
      { itemId: 1, evaluationId: 2, score: 5 },
    ])
    expect(InsightsEvaluationItem.find([1, 2])?.score).toBe(5)
    InsightsEvaluationItem.delete([1, 2])
    expect(InsightsEvaluationItem.all()).toHaveLength(1)
  })
})

describe('related records', () => {
  it('go to their types, linked with the row that brought them', () => {
    Payment.create({
      id: 5,
      charges: [
        { id: 1, created: '2026-01-01' },
        { id: 2, created: '2026-02-01' },
      ],
    })
    expect(PaymentCharge.find(1)?.payment?.id).toBe(5)
    expect(ids(Payment.find(5)!.charges)).toEqual([2, 1])

    OneTimeProduct.create({ id: 5, prices: [{ id: 'p', licenseId: 1, priceCategoryId: 2 }] })
    ProductPriceEntity.insert({ id: 'q', productId: 5, productType: 'lesson-type' })
    expect(ids(OneTimeProduct.find(5)!.prices)).toEqual(['p'])
    expect(ids(new LessonType({ id: 5 }).prices)).toEqual(['q'])

    InsightsTemplate.create({
      id: 1,
      categories: [{ id: 2 }],
      items: [{ id: 3, categoryId: 2, name: 'Parking' }],
    })
    expect(ids(InsightsTemplate.find(1)!.items)).toEqual([3])
    expect(InsightsItemEntity.find(3)?.category?.template?.id).toBe(1)
    // The items of an evaluation arrive as their ratings and leave the template's items alone.
    InsightsEvaluation.create({ id: 7, items: [{ itemId: 3, score: 4 }] })
    expect(InsightsEvaluation.find(7)?.items).toEqual([
      expect.objectContaining({ name: 'Parking', pivot: expect.objectContaining({ score: 4 }) as unknown }),
    ])
    expect(InsightsItemEntity.all()).toHaveLength(1)
  })

  it('replace the rows of their type, unless the type keeps the key alone', () => {
    Payment.create({ id: 1, charges: [{ id: 1 }, { id: 2 }] })
    Payment.create({ id: 2, charges: [{ id: 3 }] })
    expect(ids(PaymentCharge.all())).toEqual([3])

    TeacherEntity.create([{ id: 1, fullName: 'Ada', color: 'red' }, { id: 2 }])
    AppointmentEntity.create([{ id: 1, teacher: { id: 1, fullName: 'A.' } }])
    expect(AppointmentEntity.find(1)).toMatchObject({ teacherId: 1, teacherFullName: 'Ada' })
    expect(TeacherEntity.all()).toMatchObject([{ color: 'red' }, { id: 2 }])
  })

  it('stay as they are when rows are written back', () => {
    Payment.create({ id: 1, charges: [{ id: 1 }] })
    PaymentCharge.insert({ id: 2, paymentId: 9 })
    const [charge] = PaymentCharge.all()
    Payment.create(Payment.all())
    Payment.insert(Payment.all())
    expect(ids(PaymentCharge.all())).toEqual([1, 2])
    expect(PaymentCharge.find(1)).toBe(charge)
  })

  it('belong to a row that is not stored', () => {
    const lesson = new AppointmentEntity({
      teacher: { fullName: 'Ada' },
      start: '2026-03-02 10:15:30',
      duration: 45,
    })
    expect([lesson.teacherFullName, lesson.endTime]).toEqual(['Ada', '11:00'])
    expect(TeacherEntity.all()).toEqual([])
  })
})

describe('queries', () => {
  const days = ['2026-03-02', '2026-03-03']
  const lesson = (id: number) => ({ id, start: `${days[id % 2]} 10:00:00`, teacherId: id % 3 })

  it('find by index what a test of all rows finds, after any writes', () => {
    // A fixed series that looks like chance.
    let seed = 7
    const random = (limit: number) => (seed = (seed * 48271) % 2147483647) % limit
    for (let turn = 0; turn < 300; turn++) {
      const id = random(20)
      if (random(4) === 0) AppointmentEntity.delete(id)
      else if (random(3) === 0) AppointmentEntity.update(id, { teacherId: random(3) })
      else AppointmentEntity.insert({ ...lesson(random(9)), id })
      if (random(40) === 0) AppointmentEntity.create([1, 2, 3].map(lesson))
      const [day = '', teacher] = [days[random(2)], random(3)]
      const found = AppointmentEntity.query().where('startDate', day).where('teacherId', `${teacher}`).get()
      expect(found).toEqual(
        AppointmentEntity.all().filter((row) => row.startDate === day && row.teacherId === teacher),
      )
    }
  })

  it('wake for their own rows only, and once for each write', () => {
    const read = vi.fn()
    for (const teacherId of [0, 1, 2]) {
      const rows = computed(() => AppointmentEntity.query().where('teacherId', teacherId).get())
      effect(() => read(teacherId, rows.value.length))
    }
    read.mockClear()
    AppointmentEntity.create([0, 1, 2, 3, 4].map(lesson))
    expect(read.mock.calls).toEqual([
      [0, 2],
      [1, 2],
      [2, 1],
    ])
    read.mockClear()
    AppointmentEntity.update(4, { teacherId: 2 })
    expect(read.mock.calls).toEqual([
      [1, 1],
      [2, 2],
    ])
    read.mockClear()
    AppointmentEntity.insert({ ...lesson(8), teacherId: 9 })
    expect(read).not.toHaveBeenCalled()
  })

  it('for keys wake for these keys only, and for those that come later', () => {
    const read = vi.fn()
    effect(() =>
      read(
        License.query()
          .whereIdIn([7, 1])
          .where('name', 'B')
          .get()
          .map(({ id }) => id),
      ),
    )
    License.create([{ id: 1, name: 'B' }, { id: 2 }])
    License.update(2, { name: 'B' })
    License.insert({ id: 7, name: 'B' })
    License.delete(1)
    expect(read.mock.calls).toEqual([[[]], [[1]], [[1, 7]], [[7]]])
  })

  it('go on being answered after thousands of others were dropped', () => {
    AppointmentEntity.create([{ ...lesson(1), teacherId: 79 }])
    const shown = vi.fn()
    effect(() => shown(AppointmentEntity.query().where('teacherId', 77).count(), License.find(5)?.name))
    const idle = computed(() => [
      AppointmentEntity.query().where('teacherId', 78).count(),
      License.find(6)?.name,
    ])
    expect(idle.value).toEqual([0, undefined])
    for (let id = 100; id < 2000; id++) {
      AppointmentEntity.query().where('teacherId', id).get()
      License.find(id)
    }
    AppointmentEntity.insert([
      { ...lesson(2), teacherId: 77 },
      { ...lesson(3), teacherId: 78 },
    ])
    License.insert([
      { id: 5, name: 'B' },
      { id: 6, name: 'C' },
    ])
    expect(shown).toHaveBeenLastCalledWith(1, 'B')
    expect(idle.value).toEqual([1, 'C'])
    // Nobody has asked for this one yet.
    expect(ids(AppointmentEntity.query().where('teacherId', 79).get())).toEqual([1])
  })

  it('sort, limit and combine', () => {
    License.create([
      { id: 1, name: 'b', order: 2 },
      { id: 2, name: 'Ä', order: 1 },
      { id: 3, name: 'z', order: 1 },
    ])
    expect(ids(License.query().orderBy('name').get())).toEqual([2, 1, 3])
    expect(ids(License.query().orderBy('order', 'desc').orderBy('name', 'desc').get())).toEqual([1, 3, 2])
    expect(ids(License.query().where('order', 2).orWhere('name', 'z').get())).toEqual([1, 3])
    expect(
      License.query()
        .where('order', (order) => order < 2)
        .limit(1)
        .count(),
    ).toBe(1)
    expect(ids(License.query().whereIdIn(['3', 1]).get())).toEqual([1, 3])
    expect(ids(License.query().whereIdIn(['3', 1]).whereId(3).orWhere('id', 2).get())).toEqual([2, 3])
  })
})

it('values of a type redraw also when they are objects', () => {
  const read = vi.fn()
  effect(() => read(ChatRoom.state.pagination.canGoNext))
  ChatRoom.state.pagination.set({ currentPage: 1, lastPage: 2, total: 60 })
  deleteAllEntities()
  expect(read.mock.calls).toEqual([[false], [true], [false]])
})
