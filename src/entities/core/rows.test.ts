/*
 * Tries `Rows` together with the stored entities: the tests write through the entities, hand the
 * results to a screen's rows and read back names or ids. The last two hold answers open in
 * promises and settle them in the opposite order of asking, to see which writes win.
 */
import { beforeEach, expect, it } from 'vitest'
import { AppointmentEntity, StudentEntity } from '@/entities'
import { question } from '@/helpers/questions'
import { deleteAllEntities } from '.'

// Several tests store a student 1, so each has to start without the rows of the one before.
beforeEach(deleteAllEntities)

const names = (rows: { list: StudentEntity[] }) => rows.list.map(({ firstName }) => firstName)
const student = (id: number, firstName: string) => ({ id, firstName })

it('a screen keeps its rows in the order of the service, whatever another one loads', () => {
  const [list, other] = [StudentEntity.rows<StudentEntity>(), StudentEntity.rows<StudentEntity>()]
  // Id 2 comes first here, while the table itself would put id 1 first.
  list.show(StudentEntity.merge([student(2, 'Ada'), student(1, 'Ben')]))
  other.show(StudentEntity.merge([student(3, 'Cem')]))
  other.show(StudentEntity.merge([student(1, 'Benno')]))
  expect([names(list), names(other)]).toEqual([['Ada', 'Benno'], ['Benno']])

  StudentEntity.update(2, { firstName: 'Adele' })
  StudentEntity.delete(1)
  expect([names(list), names(other)]).toEqual([['Adele'], []])

  // Only 2 is left by now. `more` makes it 2, 4, as the repeated 2 keeps its first place; `add`
  // then puts 5 in front and leaves 4 where it is, under its new name.
  list.more(StudentEntity.merge([student(4, 'Dora'), student(2, 'Adele')]))
  list.add(StudentEntity.merge([student(5, 'Emil'), student(4, 'Dorothea')]))
  expect(names(list)).toEqual(['Emil', 'Adele', 'Dorothea'])
})

it('a list that brings less than a page does takes nothing away', () => {
  StudentEntity.insert({ id: 1, firstName: 'Ben', balance: 20 })
  StudentEntity.merge([{ id: 1, firstName: 'Benno' }])
  expect(StudentEntity.find(1)).toMatchObject({ firstName: 'Benno', balance: 20 })
})

it('some of the earlier rows may stay, and queries see the own rows alone', () => {
  const rows = AppointmentEntity.rows<AppointmentEntity>()
  const at = (id: number, day: string) => ({ id, start: `${day} 08:00:00` })
  // Stored but never shown in `rows`, so the query for its day must not find it.
  AppointmentEntity.insert(at(9, '2026-05-02'))
  rows.show(AppointmentEntity.insert([at(1, '2026-05-01'), at(2, '2026-05-02')]))
  // Of the earlier rows 1 stays and 2 goes; dates in this form can be compared as texts.
  rows.show(AppointmentEntity.insert([at(3, '2026-05-02')]), ({ startDate }) => startDate < '2026-05-02')
  const on = (day: string) =>
    rows
      .query()
      .where('startDate', day)
      .get()
      .map(({ id }) => id)
  expect([on('2026-05-01'), on('2026-05-02')]).toEqual([[1], [3]])
})

it('what is written while an answer is under way is kept, whichever answer comes first', async () => {
  const rows = StudentEntity.rows<StudentEntity>()
  // The promise is made before `read` first waits, so `answer[0]` belongs to the read that was
  // started first.
  const answer: ((list: object[]) => void)[] = []
  const read = async () => {
    const list = await question(new Promise<object[]>((resolve) => answer.push(resolve)))
    rows.show(StudentEntity.merge(list as never))
  }
  const [first, second] = [read(), read()]
  rows.add(StudentEntity.insert(student(3, 'Cem')))
  StudentEntity.insert(student(1, 'old'))
  StudentEntity.update(1, { firstName: 'new' })
  StudentEntity.delete(2)
  // This answer is older than the writes above. Repeated over it, they bring Cem back, rename 1
  // and delete 2 again.
  answer[1]!([student(1, 'from the answer'), student(2, 'Ben')])
  await second
  expect(names(rows)).toEqual(['Cem', 'new'])

  // A timer runs after the promise callbacks that are already waiting, so the second answer is
  // settled before the next write.
  await new Promise((resolve) => setTimeout(resolve))
  StudentEntity.update(3, { firstName: 'Cemal' })
  answer[0]!([student(1, 'older still'), student(2, 'Ben'), student(4, 'Dora')])
  await first
  expect(StudentEntity.find(1)?.firstName).toBe('new')
  expect(StudentEntity.find(2)).toBeNull()
  expect(names(rows)).toContain('Cemal')
})

it('a whole record keeps what a shorter one lacks that was asked for later and came first', async () => {
  const answer: ((record: object) => void)[] = []
  const read = async (store: (record: never) => unknown) =>
    store((await question(new Promise<object>((resolve) => answer.push(resolve)))) as never)
  const whole = read((record) => StudentEntity.insert(record))
  const found = read((record) => StudentEntity.merge(record))
  // The later question is answered first. Its merge lacks a city and must not take away the one
  // that the whole record brings afterwards.
  answer[1]!({ id: 1, firstName: 'Ada' })
  await found
  await new Promise((resolve) => setTimeout(resolve))
  answer[0]!({ id: 1, firstName: 'Ada', city: 'Ulm' })
  await whole
  expect(StudentEntity.find(1)?.city).toBe('Ulm')
})
