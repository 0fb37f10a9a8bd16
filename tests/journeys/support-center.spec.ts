import type { Page } from '@playwright/test'
import { book, tuesday } from './appointmentDialog'
import { action, button, choose, de, dialog, expect, field, signIn, test } from './support'

const file = (name: string) => ({ name, mimeType: 'text/plain', buffer: Buffer.from(name) })
const ticket = (page: Page, topic: string) =>
  page.getByRole('main').getByRole('link').filter({ hasText: topic })

test('an administrator asks the support team, reads its answer and closes the ticket with a reply', async ({
  page,
  school,
  join,
}) => {
  const other = await join('admin2', '/support-center')
  await signIn(page, 'admin', '/support-center')

  await button(page, 'btn.new_ticket').click()
  await field(page, 'form.ticket_topic').fill('Rechnung ohne Logo')
  await field(page, 'form.ticket_text').fill('Seit heute fehlt es & wir drucken <viel>.')
  for (const name of ['eins.txt', 'zwei.txt'])
    await dialog(page).locator('input[type=file]').setInputFiles(file(name))
  await action(page, 'btn.create_ticket').click()
  await expect(dialog(page)).toContainText('Dieses Feld muss ausgefüllt sein.')
  await choose(page, 'label.select_issue_type', de('ticket_type.issue'))
  await action(page, 'btn.create_ticket').click()
  await expect(page.getByRole('main').getByRole('link').first()).toContainText('Rechnung ohne Logo')
  await expect(ticket(other, 'Rechnung ohne Logo')).toContainText(de('ticket_status.new'))

  await school.answerTicket(
    3,
    '<p>Ist es <b>hochgeladen</b>? <a href="https://example.com">So</a></p><img src=x onerror="document.title = \'Nein\'">' +
      '<form><input type="password"></form><div style="position: fixed; inset: 0; z-index: 9999"></div>',
  )
  await expect(page.getByRole('status').filter({ hasText: 'Ist es hochgeladen?' })).toBeVisible()
  await expect(ticket(page, 'Rechnung ohne Logo')).toContainText('Ist es hochgeladen?')
  await ticket(page, 'Rechnung ohne Logo').click()
  const messages = page.getByRole('article')
  await expect(messages).toContainText(['& wir drucken <viel>.', 'Ist es hochgeladen?'])
  await expect(messages.first().getByRole('link')).toHaveText(['eins.txt', 'zwei.txt'])
  await expect(page).not.toHaveTitle('Nein')
  await expect(messages.locator('input')).toHaveCount(0)
  await expect(messages.last().getByRole('link', { name: 'So' })).toHaveAttribute('target', '_blank')

  await button(page, 'btn.reply_ticket').click()
  await field(page, 'form.reply').fill('Ich sehe nach')
  await action(page, 'btn.reply_ticket').click()
  await expect(messages.last()).toContainText('Ich sehe nach')
  await expect(dialog(page)).toHaveCount(0)
  await button(page, 'btn.reply_ticket').click()
  await expect(field(page, 'form.reply')).toHaveValue('')
  await field(page, 'form.reply').fill('Jetzt geht es')
  // The ticket is read anew meanwhile.
  await school.answerTicket(3, '<p>Noch da?</p>')
  await expect(messages).toHaveCount(4)
  await expect(field(page, 'form.reply')).toHaveValue('Jetzt geht es')
  await field(page, 'form.close_ticket').check()
  await action(page, 'btn.reply_ticket').click()
  await expect(messages.last()).toContainText('Jetzt geht es')
  await expect(button(page, 'btn.close_ticket')).toHaveCount(2)
  for (const close of await button(page, 'btn.close_ticket').all()) await expect(close).toBeDisabled()
  await expect(button(page, 'btn.reply_ticket')).toHaveCount(0)
  await expect(ticket(other, 'Rechnung ohne Logo')).toContainText(de('ticket_status.closed'))
})

test('what a version brings is shown until it was seen, and parents find it in the menu', async ({
  page,
  school,
  join,
}) => {
  await signIn(page, 'teacher')
  await school.publishVersion('2.0.0')
  const news = page.getByRole('dialog', { name: de('label.whats_new') })
  await page.reload()
  await news.getByText(de('btn.close'), { exact: true }).click()
  await expect(news).toHaveCount(0)
  await page.reload()
  await news.getByRole('button', { name: de('btn.mark_all_as_seen') }).click()
  await expect(news).toHaveCount(0)
  const unseen = page.waitForResponse(/patch-notes\?.*unseen/)
  await page.reload()
  expect(await (await unseen).json()).toEqual([])
  await page.goto('/patch-notes')
  await expect(page.getByText(de('label.whats_new_in_version', { version: '2.0.0' }))).toBeVisible()
  await page.getByLabel(de('label.app_version')).press('ArrowDown')
  await page.getByRole('option', { name: '1.0.0' }).click()
  await expect(page.getByRole('article')).toHaveCount(1)
  await expect(news).toHaveCount(0)

  const parent = await join('parent')
  await parent.getByRole('button', { name: 'Sabine Fischer' }).click()
  await parent.getByRole('link', { name: de('route.patch-notes') }).click()
  await expect(parent.getByText(de('label.no_visible_updates_for_user_type'))).toBeVisible()
  await expect(parent.getByRole('dialog', { name: de('label.whats_new') })).toHaveCount(0)
  await expect(parent.getByRole('button', { name: de('notifications.title') })).toHaveCount(0)
})

test("a notification leads an instructor to the booked lesson, also when it can't be marked as read", async ({
  page,
  school,
}) => {
  const first = await book(page.request, { start: `${tuesday} 08:00:00` })
  // The figure may be too low for what the list holds.
  await school.change({ users: { teacher: { unreadNotificationsCount: 0 } } })
  await signIn(page, 'teacher')
  const bell = page.getByRole('button', { name: de('notifications.title') })
  const title = de('notifications.teacher.AppointmentCreatedNotification.title', {
    studentName: 'Cem Schmitt',
  })
  const entry = page.locator('.v-menu').getByRole('listitem').filter({ hasText: title })
  await bell.click()
  await entry.click()
  await expect(page).toHaveURL(`/calendar/appointment/${first.id}`)
  await expect.poll(() => school.requests('PUT /notifications/mark-as-read')).toHaveLength(1)

  await expect.poll(() => school.broadcast('user.2', 'Probe', {})).toBe(1)
  const second = await book(page.request)
  await expect(page.getByRole('status').filter({ hasText: title })).toBeVisible()
  await expect(bell).toHaveAccessibleName(`${de('notifications.title')}: 1`)

  await school.fail({ path: '/notifications/mark-as-read', status: 400, body: { message: 'Nicht jetzt' } })
  await bell.click()
  await expect(entry).toContainText('05.03.2030 10:00 - 11:30')
  await entry.click()
  await expect(page).toHaveURL(`/calendar/appointment/${second.id}`)
  await expect(page.getByText('Nicht jetzt')).toBeVisible()
  await expect(bell).toContainText('1')
  await bell.click()
  await entry.click()
  await expect(bell).toHaveAccessibleName(de('notifications.title'))
  await bell.click()
  await expect(page.getByText(de('notifications.noNotifications'))).toBeVisible()
  await page.keyboard.press('Escape')
  // The second lesson took the place of the first.
  await page.goBack()
  await expect(page).toHaveURL('/dashboard')
})

test('the bell shows all that came, takes in what arrives meanwhile, and is empty when all is read', async ({
  page,
  school,
}) => {
  for (let number = 1; number <= 58; number++) await school.answerTicket(1, `Antwort ${number}.`)
  await signIn(page, 'admin')
  const bell = page.getByRole('button', { name: de('notifications.title') })
  await expect(bell).toContainText('60')
  await bell.click()
  const entries = page.locator('.v-menu .v-list-item')
  await expect(async () => {
    await entries.last().scrollIntoViewIfNeeded()
    await expect(entries).toHaveCount(60, { timeout: 300 })
  }).toPass()
  await school.answerTicket(1, 'Die letzte.')
  await expect(entries.first()).toContainText('Die letzte.')
  await expect(bell).toContainText('61')
  await expect(page.getByRole('status').filter({ hasText: 'Die letzte.' })).toHaveCount(0)

  await school.fail({ path: '/notifications/mark-as-read', mode: 'late', delay: 500 })
  await button(page, 'notifications.markAllAsRead').click()
  await school.answerTicket(1, 'Währenddessen.')
  await expect(entries).toHaveCount(1)
  await expect(bell).toContainText(/^1$/)
  await button(page, 'notifications.markAllAsRead').click()
  await expect(page.getByText(de('notifications.noNotifications'))).toBeVisible()
  await page.keyboard.press('Escape')
  await school.answerTicket(1, 'Noch eine.')
  await expect(bell).toContainText(/^1$/)
})
