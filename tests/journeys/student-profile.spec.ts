import type { Page } from '@playwright/test'
import { accept, book } from './appointmentDialog'
import { button, chooseLastMonth, de, expect, follow, isPhone, pick, signIn, test } from './support'

const name = 'Cem Schmitt'
const profile = '/students/5'
/** What it gives back may follow. */
const archiveName = new RegExp(`^${de('btn.archive')}`)

/** What can be done with the student: on phones in a drawer, otherwise beside the page. */
async function tools(page: Page) {
  if (!isPhone(page)) return page.getByRole('main')
  await button(page, 'label.actions').click()
  return page.getByRole('dialog', { name: de('label.actions') })
}

const sheetOf = (place: Awaited<ReturnType<typeof tools>>) =>
  place.getByRole('button', { name: de('label.access_data'), exact: true }).last()

test('an archived student is only looked at, until somebody brings them back', async ({ page, school }) => {
  const student5 = { isOneTimePassword: true, deletionWillRefundCredits: true }
  await school.change({ users: { student5 } })
  accept(page)
  await signIn(page, 'admin', profile)
  const figures = page.getByText(de('label.appointments_in_the_last_month'))
  await expect(figures).toBeVisible()
  await page.getByRole('link', { name: `${de('label.agenda')}: ${de('btn.open')}` }).click()
  await expect(page).toHaveURL(`${profile}/agenda`)

  const place = await tools(page)
  const archive = place.getByRole('button', { name: archiveName })
  if (!isPhone(page)) await expect(archive).toHaveAccessibleName(/\(1 Credit wird erstattet\)$/)
  await archive.click()
  await expect(page).toHaveURL(profile)
  // The drawer has closed.
  await tools(page)
  await expect(place.getByRole('button', { name: de('btn.edit'), exact: true })).toBeDisabled()
  await expect(place.getByRole('button', { name: de('insights.feature_name') })).toHaveClass(/disabled/)
  await expect(place.getByRole('link', { name: de('label.terminal_payment') })).not.toHaveAttribute('href')
  if (!isPhone(page)) await button(page, 'label.documents').click()
  await expect(place.getByRole('button', { name: de('label.apology_letter') })).toBeDisabled()
  const [sheet] = await Promise.all([page.waitForEvent('download'), sheetOf(place).click()])
  expect(sheet.suggestedFilename()).toContain(name)
  if (isPhone(page)) await page.keyboard.press('Escape')
  await expect(figures).toHaveCount(0)

  await page.goto(`${profile}/agenda`)
  await expect(page).toHaveURL(profile)
  // A channel that is joined later brings a second answer of its own.
  await page.waitForLoadState('networkidle')
  await school.forgetRequests()
  await button(page, 'btn.unarchive').click()
  await expect(button(page, 'btn.unarchive')).toHaveCount(0)
  await expect(figures).toBeVisible()
  expect(await school.requests('GET /cards/students/5/agenda')).toHaveLength(1)

  await tools(page)
  await archive.click()
  await expect(button(page, 'btn.unarchive')).toBeVisible()
  if (isPhone(page)) await expect(place).toHaveCount(0)
})

test('a new one-time password brings its sheet', async ({ page }) => {
  test.skip(!isPhone(page), 'The drawer belongs to phones')
  await signIn(page, 'admin', profile)
  const drawer = await tools(page)
  const entries = drawer.getByRole('button', { name: de('label.access_data'), exact: true })
  await expect(entries).toHaveCount(1)
  await entries.click()
  const dialog = page.getByRole('dialog', { name: de('label.password_one_time') })
  const password = dialog.getByRole('textbox')
  await password.fill('kurz')
  await dialog.getByRole('button', { name: de('btn.save') }).click()
  await expect(dialog.getByText('Das Passwort braucht mindestens 8 Zeichen.')).toBeVisible()
  await expect(password).toHaveValue('kurz')
  await dialog.getByRole('button', { name: de('btn.refresh') }).click()
  await expect(password).toHaveValue(/^.{8}$/)
  await dialog.getByRole('button', { name: de('btn.save') }).click()
  await expect(dialog).toHaveCount(0)
  await expect(entries).toHaveCount(2)
  const [sheet] = await Promise.all([page.waitForEvent('download'), sheetOf(drawer).click()])
  expect(sheet.suggestedFilename()).toContain(`Einmalpasswort ${name}`)
})

test('the agenda by month, year, period and type; a lesson leads to its page', async ({ page, school }) => {
  for (const month of ['05', '06']) await book(page.request, { start: `2023-${month}-13 10:00:00` })
  await signIn(page, 'admin', `${profile}/agenda`)
  const lessons = page.locator('a[href^="/calendar/appointment/"]')
  const months = page.getByRole('heading', { level: 3 })
  const year = page.locator('.v-chip', { hasText: '2023' })
  await year.click()
  await expect(months).toHaveText(['Juni', 'Mai'])
  await expect(lessons).toHaveCount(2)

  await chooseLastMonth(page)
  await pick(page.getByRole('combobox', { name: de('form.event_type') }), de('event_type.THEORY'))
  await school.forgetRequests()
  await button(page, 'btn.filter_results').click()
  await expect(year).toHaveCount(0)
  await expect(months, 'the chosen year is gone with its lessons').toHaveCount(1)
  await expect(months).toHaveText(/^\S+, \d{4}$/)
  await lessons.first().click()
  await expect(page).toHaveURL(/\/calendar\/appointment\/\d+$/)
})

test('the page of a student opens only when loaded, also in place of another', async ({ page, school }) => {
  // The message goes by itself, also while the page is still loading.
  await Promise.all([
    expect(page.getByText('Der Eintrag wurde nicht gefunden.')).toBeVisible(),
    signIn(page, 'teacher', '/students/999'),
  ])
  await expect(page).toHaveURL('/students')

  const student = page.getByText('Cem Schmitt')
  await school.fail({ path: profile, mode: 'drop', times: 9 })
  await student.click()
  await expect(page.getByText(de('messages.loading_failed'))).toBeVisible()
  await expect(page).toHaveURL('/students')
  await school.mend()
  await student.click()
  const heading = page.getByRole('main').getByRole('heading', { level: 2 }).first()
  await expect(heading).toHaveText(name)

  await school.change({ users: { student6: { deletedAt: '2026-01-13 10:00:00' } } })
  await follow(page, '/students/6/agenda')
  await expect(page).toHaveURL('/students/6')
  await expect(heading).not.toHaveText(name)
  await expect(button(page, 'btn.unarchive')).toBeVisible()
  const place = await tools(page)
  await expect(place.getByRole('button', { name: de('btn.edit'), exact: true })).toBeVisible()
  await expect(place.getByRole('button', { name: archiveName }), 'the office does that').toHaveCount(0)
})
