/**
 * What the hand feels in the vehicles' day of a large school: for how long the page answers nothing while lessons and
 * reservations are taken over its rows, and while a colleague changes a lesson.
 */
import { openProgram } from './openProgram'

const { page, url, measure, ask, placeOf, sweep, close } = await openProgram('vehicles-calendar')

/** Drives all vehicles, so that each row has to say whether it is free. */
const teacher = 30
for (const id of Array.from({ length: 60 }, (_, index) => index + 1))
  await ask('PATCH', `/vehicles/${id}/teachers`, { teachers: [...new Set([id, teacher])] })

await page.goto(`${url}vehicles/calendar`)
const lessons = page.locator('[data-vehicle] [data-lesson]')
await page.waitForTimeout(1000)
// On a holiday nobody drives.
while ((await lessons.count()) < 100) {
  await page.locator('.mdi-chevron-right').click()
  await page.waitForTimeout(1000)
}
const own = page.locator(`[data-vehicle="${teacher}"] [data-lesson]`)
const place = await placeOf(own)
await sweep(`crossing ${await lessons.count()} lessons`, place, { isPressed: false })
// As it begins, each row that is free shows so: once, and for that it may take two frames.
await sweep('dragging a lesson over them', place, { limit: 32 })

let secondary: number | null = 1
const id = Number(await own.first().getAttribute('data-lesson'))
await measure('a lesson that a colleague changes', async () => {
  secondary = secondary ? null : 1
  await ask('PUT', `/appointments/practices/${id}`, { secondaryVehicleId: secondary })
  await page.waitForTimeout(500)
})

await page.locator('.v-switch input').click()
await sweep('drawing a reservation', place)
const bar = page.locator(`[data-vehicle="${teacher}"] [data-reservation]`)
await sweep('moving a reservation', await placeOf(bar))
await sweep('resizing a reservation', await placeOf(bar.locator('[data-end="to"]')))

await close()
