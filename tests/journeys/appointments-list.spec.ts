import { readFile } from 'node:fs/promises'
import type { Download, Page } from '@playwright/test'
import { as, book, tuesday } from './appointmentDialog'
import { button, de, expect, holdNews, openDrawer, pick, signIn, test } from './support'

const rows = (page: Page) => page.locator('a[href^="/calendar/appointment/"]')
const chips = (page: Page) => page.locator('.v-slide-group .v-chip')

/** Leaves whatever page is open, without a new start of the program. */
async function goTo(page: Page, route: string) {
  await openDrawer(page)
  const link = page.locator('.v-navigation-drawer').getByRole('link', { name: de(route), exact: true })
  if (!(await link.isVisible()))
    await page.locator('.v-navigation-drawer').getByText(de('route.school'), { exact: true }).click()
  // A click on a link that still slides into its place is missed.
  await link.scrollIntoViewIfNeeded()
  await expect(link).toBeInViewport({ ratio: 1 })
  await link.click()
}

async function openList(page: Page) {
  await goTo(page, 'route.appointments')
  await expect(rows(page).first()).toBeVisible()
}

async function chooseStudents(page: Page, ...names: string[]) {
  const field = page.getByRole('combobox', { name: de('label.students'), exact: true })
  for (const name of names) {
    await field.fill(name)
    await page.getByRole('option', { name, exact: true }).click()
  }
  await field.press('Tab')
}

test('the list begins with this month, and its export is named after the filters', async ({
  page,
  school,
}) => {
  const downloads: Download[] = []
  page.on('download', (download) => downloads.push(download))
  await signIn(page, 'admin')
  await openList(page)
  const now = new Date()
  const [first, last] = [
    new Date(now.getFullYear(), now.getMonth(), 1),
    new Date(now.getFullYear(), now.getMonth() + 1, 0),
  ].map((day) => day.toLocaleDateString('de-DE', { dateStyle: 'medium' }))
  await expect(chips(page)).toHaveText([`${first}\u00a0-\u00a0${last}`])

  await page.getByRole('button', { name: `${de('label.filters')} 1`, exact: true }).click()
  await pick(page.getByRole('combobox', { name: de('label.appointmentType') }), de('event_type.PRACTICE'))
  await chooseStudents(page, 'Mila Meyer', 'Anna Schäfer')
  await button(page, 'btn.apply').click()
  await expect(chips(page)).toHaveCount(4)
  await expect(rows(page).first()).toBeVisible()

  await button(page, 'btn.export').click()
  await expect(page.getByText(de('messages.exporting_started'))).toBeVisible()
  await expect.poll(() => downloads.length).toBe(1)
  const name = `Terminübersicht vom ${first} bis ${last} ${de('event_type.PRACTICE')} Mila Meyer Anna Schäfer.csv`
  expect(downloads[0]!.suggestedFilename()).toBe(name)
  const lines = (await readFile(await downloads[0]!.path(), 'utf8')).trim().split('\r\n')
  expect(lines).toHaveLength(1 + (await rows(page).count()))

  // Where pages are slow, the export would end between two clicks.
  const cancel = page.getByRole('button', { name: `${de('btn.export')}: ${de('btn.cancel')}` })
  await Promise.all([cancel.dispatchEvent('click'), button(page, 'btn.export').click()])
  await expect(page.getByText(de('messages.exporting_canceled'))).toBeVisible()
  await expect(button(page, 'btn.export')).toBeEnabled()
  expect(await school.requests('GET /appointments/list/export/download')).toHaveLength(1)
})

test('an export that ends while another page is open waits in the bell', async ({ page }) => {
  const tellEnd = await holdNews(page, 'AppointmentsListExportCompleted')
  await signIn(page, 'admin')
  await openList(page)
  await button(page, 'btn.export').click()
  await expect(page.getByText(de('messages.exporting_started'))).toBeVisible()
  await goTo(page, 'route.dashboard')
  await expect(button(page, 'btn.export')).toHaveCount(0)
  tellEnd()
  const title = de('notifications.school-administrator.AppointmentsListExportCompletedNotification.title')
  await expect(page.getByText(title)).toBeVisible()
  await page.getByRole('button', { name: de('notifications.title') }).click()
  const download = page.waitForEvent('download')
  await page.getByRole('listitem').filter({ hasText: title }).click()
  expect((await download).suggestedFilename()).toMatch(/^Terminübersicht vom .*\.csv$/)
})

test('new filters begin at page 1, and are still there after a visit elsewhere', async ({ page }) => {
  await signIn(page, 'admin')
  await openList(page)
  await chips(page).getByRole('button').click()
  await expect(chips(page)).toHaveCount(0)
  for (const number of [2, 3]) {
    await page.getByRole('button', { name: 'Nächste Seite' }).click()
    await expect(page).toHaveURL(`/appointments?page=${number}`)
    await expect(page.getByText(`${number * 50 - 49} - ${number * 50} `)).toBeVisible()
  }
  await button(page, 'label.filters').click()
  await chooseStudents(page, 'Mila Meyer')
  await button(page, 'btn.apply').click()
  await expect(page).toHaveURL('/appointments?page=1')
  await expect(chips(page)).toHaveText(['Mila Meyer'])
  await expect(rows(page).first()).toBeVisible()

  await goTo(page, 'route.dashboard')
  await expect(chips(page)).toHaveCount(0)
  await page.goBack()
  await expect(chips(page)).toHaveText(['Mila Meyer'])
})

test('the list follows what others plan, move and delete', async ({ page }) => {
  await signIn(page, 'admin')
  await openList(page)
  await chips(page).getByRole('button').click()
  await expect(chips(page)).toHaveCount(0)
  const colleague = as(page.request, 'admin')
  const { id } = await book(page.request, { start: `${tuesday} 05:10:00` })
  await expect(page.getByText('05:10 - 06:40')).toBeVisible()
  await colleague('PUT', `/appointments/${id}/drag-n-drop`, { start: `${tuesday} 05:20:00` })
  await expect(page.getByText('05:20 - 06:50')).toBeVisible()
  await colleague('DELETE', `/appointments/practices/${id}`)
  await expect(page.getByText('05:20 - 06:50')).toHaveCount(0)
})
