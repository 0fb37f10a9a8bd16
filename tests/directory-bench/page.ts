/** The students directory of a large school, with ten files open and 800 students ready for an exam. */
import { createPinia } from 'pinia'
import { createApp, type App } from 'vue'
import { createWebHistory, createRouter } from 'vue-router'
import StudentsIndexV2 from '@/areas/students/directory/StudentsIndexV2.vue'
import { routes, student } from '@/areas/students/file/student.fixture'
import { ExamListApi } from '@/services/ExamListApi'
import { StudentsApi } from '@/services/StudentsApi'
import { StudentsDirectoryApi } from '@/services/StudentsDirectoryApi'
import { useStudentsDirectoryStore } from '@/stores/studentsDirectory'
import { UiTheme } from '@/theme'
import { examRows } from '../exam-list-bench/rows'
import { painted, time } from '../frames'

const ids = (count: number) => Array.from({ length: count }, (_, index) => index + 1)
const answer = <T>(data: T) => Promise.resolve({ status: 200, data, headers: {} })

/** 4,000 students, each with two of 60 instructors. */
const groups = ids(60).map((teacher) => [
  `Teacher ${teacher}`,
  ids(133).map((place) => {
    const id = ((teacher * 67 + place) % 4000) + 1
    return { id, first_name: 'Mila', last_name: `Meyer ${id}`, active: id % 9 > 0 }
  }),
])
const sent = JSON.stringify(Object.fromEntries(groups))

Object.assign(StudentsDirectoryApi, {
  loadTreeGroupTypes: () => answer([{ text: 'Teacher', value: 'teacher' }]),
  load: () => answer(JSON.parse(sent) as unknown),
  loadStudentFile: (id: number) => answer({ ...student, id }),
})
Object.assign(StudentsApi, { studentProgress: () => answer([]) })
const exams = examRows(800)
Object.assign(ExamListApi, { load: () => answer(exams) })

const place = document.querySelector<HTMLElement>('#directory')!

localStorage.setItem('openStudentsDirectoryTutorial', 'false')
const router = createRouter({ history: createWebHistory(), routes })
await router.push('/')

const until = async (isSo: () => unknown) => {
  while (!isSo()) await painted()
}
const tree = () => place.querySelector<HTMLElement>('.tree button')

let app: App | undefined
/** From the first moment to the drawn tree. The exam list comes before it; then ten files are opened, and left again. */
async function open() {
  app?.unmount()
  const opening = await time(() => {
    app = createApp(StudentsIndexV2).use(createPinia()).use(router).use(UiTheme)
    app.mount(place)
    return until(tree)
  })
  await until(() => place.querySelectorAll('[role=row]').length > 1)
  const directory = useStudentsDirectoryStore()
  for (const id of ids(10)) {
    directory.openStudent({ id, name: `Meyer ${id}` })
    await painted()
  }
  const home = await time(() => (directory.activeTab = 'home'))
  return { opening, home }
}

/** From the answer to the drawn tree; the same when a group is open; and reading the answer alone. */
async function draw() {
  const least = await time(() => JSON.parse(sent) as unknown)
  const directory = useStudentsDirectoryStore()
  const closed = await time(() => directory.load())
  const group = tree()!
  group.click()
  const open = await time(() => directory.load())
  group.click()
  return { least, closed, open, files: place.querySelectorAll('.file').length }
}

Object.assign(window, { bench: { open, draw } })
