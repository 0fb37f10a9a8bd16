/** Draws the beginning of an exam list of 600 students and scrolls through it. */
import { createApp, type App } from 'vue'
import ExamListTable from '@/areas/students/exam-list/ExamListTable.vue'
import { UiTheme } from '@/theme'
import { lateFrames, painted, time } from '../frames'
import { examRows } from './rows'

const rows = examRows(600)
const place = document.querySelector<HTMLElement>('#list')!

const examList = () => createApp(ExamListTable, { rows }).use(UiTheme)

async function mounted(app: App) {
  app.mount(place)
  while (place.querySelectorAll('[role=row]').length < 2) await new Promise((resolve) => setTimeout(resolve))
}

/** Milliseconds for the list, and for the same elements when the browser gets them ready-made. */
async function draw() {
  place.replaceChildren()
  const app = examList()
  const own = await time(() => mounted(app))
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
  if (list === 'exams') {
    await mounted(app)
    // The rest comes as one begins to scroll, or at once for paper.
    dispatchEvent(new Event('beforeprint'))
    while (place.querySelectorAll('[role=row]').length <= rows.length) await painted()
  } else
    place.innerHTML = rows.map(({ studentName }) => `<p style="height: 52px">${studentName}</p>`).join('')
  const late = await lateFrames(place, 104)
  if (list === 'exams') app.unmount()
  return late
}

Object.assign(window, { bench: { draw, scroll } })
