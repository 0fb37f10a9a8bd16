/**
 * The administrator's start page of a large school: how long it is at work when another day is chosen, of whose 250
 * appointments it draws the first ten.
 */
import { openProgram } from './openProgram'

const { page, measure, close } = await openProgram('dashboard')
const days = page.getByRole('main').locator('button[aria-pressed]:not(.free)')
await days.first().waitFor()

let day = 0
await measure(
  'another day',
  async () => {
    await days.nth(++day % 2).click()
    await page.waitForTimeout(500)
  },
  { limit: 50 },
)
await close()
