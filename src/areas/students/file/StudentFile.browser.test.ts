/*
 * Renders a student's file in a browser and follows its requests through loading, reloading,
 * failing and closing. The requests are replaced by spies that the whole file shares; beforeEach
 * gives the loading ones an answer, and single tests queue other answers for the next call.
 * Reloads are asked for over the EventBus, while the tab itself lives in the directory store, so
 * the tests look at both the page and the store.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { config, render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { createMemoryHistory, createRouter } from 'vue-router'
import { EventBus } from '@/helpers/EventBus'
import { ServiceError, type Answer } from '@/services/answers'
import type { StudentFileRecord } from '@/services/StudentFileRecord'
import { StudentsApi } from '@/services/StudentsApi'
import { StudentsDirectoryApi } from '@/services/StudentsDirectoryApi'
import { useStudentsDirectoryStore } from '@/stores/studentsDirectory'
import StudentFile from './StudentFile.vue'
import { routes, student } from './student.fixture'

const answer = <T>(data: T): Answer<T> => ({ status: 200, data, headers: {} })
const load = vi.spyOn(StudentsDirectoryApi, 'loadStudentFile')
const makeActive = vi.spyOn(StudentsApi, 'makeActive')
const loadTree = vi.spyOn(StudentsDirectoryApi, 'load')

beforeEach(() => {
  config.global.plugins.push(createRouter({ history: createMemoryHistory(), routes }))
  vi.spyOn(StudentsApi, 'studentProgress').mockResolvedValue(answer([]))
  load.mockResolvedValue(answer(student))
  loadTree.mockResolvedValue(answer({}))
})
// The spies outlive a test, so their recorded calls are emptied; otherwise counts such as the
// single load below would include earlier tests.
afterEach(() => vi.clearAllMocks())

/** A request whose answer comes when the test says so. */
function waiting<T>() {
  // The executor of a promise runs at once, so resolve is set before anybody can call answer.
  let resolve: (answer: Answer<T>) => void
  const promise = new Promise<Answer<T>>((done) => (resolve = done))
  return { promise, answer: (data: T) => resolve(answer(data)) }
}

const name = (text = student.fullName) => page.getByRole('heading', { name: text })

/**
 * The tab has to be opened first: the file gets the store's own tab object as its student, and
 * openStudent is what puts it there.
 */
async function open() {
  const directory = useStudentsDirectoryStore()
  directory.setGroupBy('teacher')
  directory.openStudent({ id: student.id, name: student.fullName })
  const file = await render(StudentFile, { props: { student: directory.tabs[student.id]! } })
  return { directory, file }
}

it('reads its own student anew, and shows the newest answer', async () => {
  const { directory } = await open()
  await expect.element(name()).toBeVisible()
  // The event names another student, so the load from opening stays the only one.
  EventBus.emit('reload-student', 6)
  expect(load).toHaveBeenCalledTimes(1)

  const [older, newer] = [waiting<StudentFileRecord>(), waiting<StudentFileRecord>()]
  load.mockReturnValueOnce(older.promise).mockReturnValueOnce(newer.promise)
  EventBus.emit('reload-student', student.id)
  // An event without an id concerns every open file, so this one takes the second queued answer.
  EventBus.emit('reload-student', undefined)
  // Somebody may be reading it.
  await expect.element(name()).toBeVisible()
  newer.answer({ ...student, fullName: 'Mila Neu' })
  await expect.element(name('Mila Neu')).toBeVisible()
  expect(directory.tabs[student.id]!.loading).toBe(false)
  // The older request is answered last on purpose: its answer must not replace the newer name.
  older.answer(student)
  // Without this wait the last check could pass before the older answer had arrived.
  await older.promise
  await expect.element(name('Mila Neu')).toBeVisible()
})

it('says that it could not be loaded, and keeps what it had', async () => {
  load.mockRejectedValueOnce(new Error('No answer'))
  await open()
  const warning = page.getByText(/could not be loaded/)
  await expect.element(warning).toBeVisible()
  await page.getByRole('button', { name: 'Try again' }).click()
  await expect.element(name()).toBeVisible()
  expect(warning.query()).toBeNull()

  load.mockRejectedValueOnce(new ServiceError(500, {}))
  EventBus.emit('reload-student', student.id)
  // The failed first load, the one after 'Try again' and this one make three.
  await expect.poll(() => load.mock.settledResults.length).toBe(3)
  // A reload that fails leaves the student on the page without the warning, unlike a first load,
  // which has nothing to show.
  expect(warning.query()).toBeNull()
  await expect.element(name()).toBeVisible()
})

it('shows a student whose record lacks a list', async () => {
  const { notes: _, licenses: __, priceLists: ___, lessonPrices: ____, teachers: _____, ...record } = student
  load.mockResolvedValueOnce(answer(record as StudentFileRecord))
  await open()
  await expect.element(name()).toBeVisible()
  await expect.element(page.getByRole('button', { name: 'Finances' })).toBeVisible()
})

it('a refused switch turns back; the tree hears of a change also when the tab was closed', async () => {
  const { directory, file } = await open()
  const active = page.getByRole('checkbox')
  makeActive.mockRejectedValueOnce(new ServiceError(403, {}))
  await active.click()
  await expect.element(active).toBeEnabled()
  await expect.element(active).toBeChecked()
  expect(loadTree).not.toHaveBeenCalled()

  // The answer is held back until the tab is closed and the component is gone, so what follows
  // cannot depend on either.
  const change = waiting<unknown>()
  makeActive.mockReturnValueOnce(change.promise)
  await active.click()
  directory.closeStudent(student.id)
  await file.unmount()
  change.answer(null)
  await expect.poll(() => loadTree.mock.calls.length).toBe(1)
  expect(directory.tabs).toEqual({})
  // The store's loading flag must be down as well, though the component that began the change is
  // no longer there.
  expect(directory.globalLoading).toBe(false)
})
