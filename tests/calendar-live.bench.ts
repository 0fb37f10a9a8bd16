/**
 * What the hand feels in a full calendar: for how long the page answers nothing while an appointment is dragged over 400
 * others, and while a colleague copies the weeks of all instructors.
 */
import { addDays, format, getISOWeek, getISOWeekYear, startOfISOWeek, subWeeks } from 'date-fns'
import { openProgram } from './openProgram'

const monday = startOfISOWeek(new Date())
const weekBefore = subWeeks(monday, 1)
const { page, url, measure, ask, placeOf, sweep, close } = await openProgram('calendar-live')

await page.evaluate(
  (day) => {
    localStorage.setItem(
      'activeTeachers',
      JSON.stringify(Array.from({ length: 60 }, (_, index) => index + 1)),
    )
    localStorage.setItem('calendarLayout', 'LAYOUT_DAY')
    localStorage.setItem('calendarActiveDate', day)
  },
  format(addDays(monday, 2), 'yyyy-MM-dd'),
)
await page.goto(`${url}calendar`)
const boxes = page.locator('.appointment')
await boxes.nth(300).waitFor({ state: 'attached' })
await page.waitForTimeout(1000)
await sweep(`dragging over ${await boxes.count()} boxes`, await placeOf(boxes))

await measure(
  'a week that a colleague copies into the one on screen',
  async () => {
    await ask('POST', '/appointments/week-copy', {
      copyForNrOfWeeks: 1,
      nrOfWeek: getISOWeek(weekBefore),
      year: getISOWeekYear(weekBefore),
      eventTypes: ['OFFTIME'],
      exceptedDays: [],
    })
    await page.waitForTimeout(2000)
  },
  // The usual limit is for what a hand does. This comes once, from a colleague, into a day of 60 instructors.
  { limit: 100 },
)

await close()
