import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { unzipSync } from 'fflate'
import { button, de, expect, signIn, test } from './support'

/** The first and the last day of last month, in the field's picker. */
async function chooseLastMonth(page: Page) {
  await page.getByRole('textbox', { name: de('label.filter_by_date') }).click()
  const picker = page.getByRole('dialog')
  await picker.getByRole('button', { name: 'Vorheriger Monat' }).click()
  const days = picker.getByRole('gridcell').getByRole('button')
  await days.first().click()
  await days.last().click()
  await picker.getByRole('button', { name: de('btn.ok') }).click()
}

const isPdf = (content: Uint8Array) => Buffer.from(content).subarray(0, 5).toString() === '%PDF-'

test('attendance lists come one by one as documents, and a whole month in one archive', async ({ page }) => {
  await signIn(page, 'admin')
  await page.goto('/theory/attendance')
  await chooseLastMonth(page)
  await button(page, 'btn.filter_results').click()

  const lists = page.getByRole('button', { name: new RegExp(`^${de('btn.download')}: `) })
  const [one] = await Promise.all([page.waitForEvent('download'), lists.first().click()])
  expect(one.suggestedFilename()).toMatch(/^Anwesenheitsliste .+ \d\d\.\d\d\.\d{4} \d\d_\d\d \d\d_\d\d\.pdf$/)
  expect(isPdf(await readFile(await one.path()))).toBe(true)

  await page.getByRole('checkbox', { name: de('label.all') }).click()
  const [archive] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('button', { name: de('btn.export') }).click(),
  ])
  const [, count] = /^Anwesenheitsliste_(\d+)\.zip$/.exec(archive.suggestedFilename())!
  expect(Number(count)).toBeGreaterThanOrEqual(30)
  const files = Object.values(unzipSync(await readFile(await archive.path())))
  expect(files.filter(isPdf)).toHaveLength(Number(count))
})

test('a student joins and leaves a lesson of a topic, and learns why there is no seat', async ({ page }) => {
  const ask = async <Result>(method: string, path: string, data: object, token = '') => {
    const headers = { authorization: `Bearer ${token}` }
    return (await (await page.request.fetch(`/api/v1${path}`, { method, data, headers })).json()) as Result
  }
  const now = new Date()
  const day = new Date(now.getFullYear(), now.getMonth() + 1, 15)
  const { access_token: admin } = await ask<{ access_token: string }>('POST', '/login', {
    username: 'admin',
    password: 'fahrschule',
  })
  const { items } = await ask<{ items: [{ id: number }] }>(
    'POST',
    '/appointments/theories',
    {
      start: `${day.toLocaleDateString('sv-SE')} 21:00:00`,
      duration: 90,
      teacherId: 1,
      lessonTypeId: 11,
      theoryTopicId: 'topic-1',
      allowedLicenses: [1],
      roomSize: 1,
    },
    admin,
  )

  await signIn(page, 'student')
  await page.goto('/student-education-progress/license/1')
  await page
    .getByRole('button', { name: `${de('label.upcoming_theories_for_topic')}: Persönliche Voraussetzungen` })
    .click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('button', { name: 'Nächster Monat' }).click()
  const date = dialog.getByRole('button', {
    name: day.toLocaleDateString('de-DE', { day: 'numeric', month: 'long' }),
  })
  await expect(date).toHaveAccessibleDescription(de('label.other_appointments'))
  await date.click()

  const join = dialog.getByRole('button', { name: de('btn.attend') })
  const leave = dialog.getByRole('button', { name: de('btn.abandon') })
  await join.click()
  await expect(leave).toBeVisible()
  await expect(date).toHaveAccessibleDescription(de('label.my_appointments'))
  await leave.click()
  await expect(join).toBeVisible()

  await ask('POST', `/appointments/theories/${items[0].id}/subscribe`, { studentsIds: [5] }, admin)
  await join.click()
  await expect(page.getByText('Es ist kein Platz mehr frei.')).toBeVisible()
  await expect(join).toBeEnabled()
})
