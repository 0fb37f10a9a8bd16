/**
 * The administrator's start page of a large school: for how long it is at work when its last answer brings 4,000 students, and
 * when another day with 250 appointments is shown.
 */
import { openProgram } from './openProgram'

const { page, measure, close } = await openProgram('dashboard')
const entry = (path: string) => page.locator(`a[href="${path}"]`).first()
const days = page.getByRole('main').locator('button[aria-pressed]')

const students = /filters=s%2Cv/
let answer = () => {}
await page.route(students, async (route) => {
  await new Promise<void>((resolve) => (answer = resolve))
  await route.continue()
})
/** Opens the page; all answers come but the last. */
async function open() {
  await entry('/teachers').click()
  await page.waitForTimeout(500)
  await entry('/dashboard').click()
  await days.first().waitFor()
  await page.waitForTimeout(2000)
}
await open()
await measure(
  '4,000 students, the last answer of the start page',
  async () => {
    const answered = page.waitForResponse(students)
    answer()
    await (await answered).finished()
    await page.waitForTimeout(1000)
  },
  { after: open, limit: 200 },
)

let day = 0
await measure(
  'another day',
  async () => {
    await days.nth(++day % 5).click()
    await page.waitForTimeout(500)
  },
  { limit: 50 },
)
await close()
