/** Draws an exam list of 600 students and scrolls through it. */
import { createApp } from 'vue'
import ExamListTable from '@/areas/students/exam-list/ExamListTable.vue'
import type { ExamListRow } from '@/services/ExamListApi'
import { UiTheme } from '@/theme'

const rows = Array.from({ length: 600 }, (_, index): ExamListRow => ({
  student_id: index,
  license_id: 1,
  studentName: `Student ${index}`,
  licenseName: 'B',
  score: 600 - index,
  score_breakdown: {},
  examining_period_in_weeks: 1 + (index % 50),
  theoryExamRequired: true,
  practiceExamRequired: true,
  examOrganization: 'TÜV Nord',
  progress: {
    licenseId: 1,
    practiceProgress: index % 101,
    practiceNormalsIs: index % 12,
    practiceNormalsShould: 10,
    practiceOverlandsIs: index % 6,
    practiceOverlandsShould: 5,
    practiceHighwaysIs: index % 5,
    practiceHighwaysShould: 4,
    practiceNightsIs: index % 4,
    practiceNightsShould: 3,
    examResults: { theoryExamsCount: 1, practiceExamsCount: 0 },
  },
}))

const place = document.querySelector<HTMLElement>('#list')!
const frame = () => new Promise<number>(requestAnimationFrame)

async function time(work: () => unknown) {
  await frame()
  const start = performance.now()
  work()
  await frame()
  await new Promise((resolve) => setTimeout(resolve))
  return performance.now() - start
}

const examList = () => createApp(ExamListTable, { rows }).use(UiTheme)

/** Milliseconds for the list, and for the same elements when the browser gets them ready-made. */
async function draw() {
  place.replaceChildren()
  const app = examList()
  const own = await time(() => app.mount(place))
  const { innerHTML } = place
  app.unmount()
  const least = await time(() => (place.innerHTML = innerHTML))
  place.replaceChildren()
  return { own, least }
}

/** How many frames came late while the list moved by two rows in each; or a list of names alone, the least to be moved. */
async function scroll(list: 'exams' | 'names') {
  place.replaceChildren()
  const app = examList()
  if (list === 'exams') app.mount(place)
  else place.innerHTML = rows.map(({ studentName }) => `<p style="height: 52px">${studentName}</p>`).join('')
  for (let index = 0; index < 10; index++) await frame()
  let [late, last] = [0, await frame()]
  for (let index = 0; index < 200; index++) {
    place.scrollTop += 104
    const now = await frame()
    // A screen shows sixty frames a second.
    if (now - last > 25) late++
    last = now
  }
  if (list === 'exams') app.unmount()
  return late
}

Object.assign(window, { bench: { draw, scroll } })
