import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import type { Answer } from '@/services/answers'
import { StudentsDirectoryApi, type GroupedStudents } from '@/services/StudentsDirectoryApi'
import { useStudentsDirectoryStore, type FilterName } from './studentsDirectory'

const answer = <T>(data: T): Answer<T> => ({ status: 200, headers: {}, data })
const request = vi.spyOn(StudentsDirectoryApi, 'load')

beforeEach(() => {
  setActivePinia(createPinia())
  request.mockReset()
})

test.each([
  ['first', [0, 1]],
  ['last', [1, 0]],
])(
  'the tree is that of the latest request, also when the answer to an earlier one comes %s',
  async (_, order) => {
    const arrive: ((answer: Answer<GroupedStudents>) => void)[] = []
    request.mockImplementation(() => new Promise((resolve) => arrive.push(resolve)))
    const directory = useStudentsDirectoryStore()
    directory.groupBy = 'teacher'
    const loads = [directory.load(), directory.load()]

    for (const index of order) {
      expect(directory.globalLoading).toBe(!directory.tree)
      arrive[index]!(answer({ [`answer ${index}`]: [] }))
      await loads[index]
    }
    expect(directory.tree).toEqual({ 'answer 1': [] })
    expect(directory.globalLoading).toBe(false)
  },
)

test('a first visit asks for active students, and without filters for all', async () => {
  request.mockResolvedValue(answer(null))
  const directory = useStudentsDirectoryStore()
  directory.groupBy = 'teacher'
  await directory.load()
  directory.resetFilter(...(Object.keys(directory.appliedFilters) as FilterName[]))
  await directory.load()
  expect(request.mock.calls).toEqual([
    [{ activityStatus: 'active', noAppointmentsRange: 7, group: 'teacher' }],
    [{ noAppointmentsRange: 7, group: 'teacher' }],
  ])
  expect(directory.appliedFiltersCount).toBe(0)
})

test.each([
  ['office', 'office'],
  ['no longer offered', 'teacher'],
])('grouped by "%s" on the last visit, the tree is grouped by "%s"', async (stored, chosen) => {
  const types = ['teacher', 'office'].map((value) => ({ value, text: value }))
  vi.spyOn(StudentsDirectoryApi, 'loadTreeGroupTypes').mockResolvedValue(answer(types))
  localStorage.setItem('students-directory-group-by', stored)
  const directory = useStudentsDirectoryStore()
  await directory.loadGroupTypes()
  expect(directory.groupBy).toBe(chosen)
  expect(localStorage.getItem('students-directory-group-by')).toBe(chosen)
})

test('without anything to group by there are no students, and nothing is awaited', async () => {
  vi.spyOn(StudentsDirectoryApi, 'loadTreeGroupTypes').mockResolvedValue(answer(null))
  const directory = useStudentsDirectoryStore()
  await directory.load()
  expect([directory.tree, directory.globalLoading, directory.hasFailed]).toEqual([{}, false, false])
})

test('closing a tab leaves the one in use, or shows the one beside it', () => {
  const directory = useStudentsDirectoryStore()
  for (const id of [30, 10, 20]) directory.openStudent({ id, name: `Nr. ${id}` })
  directory.openStudent({ id: 10, name: 'Another name' })
  expect(directory.openedStudents.map(({ name }) => name)).toEqual(['Nr. 30', 'Nr. 10', 'Nr. 20'])

  const active = [20, 10, 30].map((id) => {
    directory.closeStudent(id)
    return directory.activeTab
  })
  expect(active).toEqual(['10', '30', 'home'])
})
