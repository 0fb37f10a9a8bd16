/*
 * Drives a browser through the personal settings: the menu of each role, profile, password,
 * signature, working hours and notifications. A test typically signs in, reaches a page through
 * `open`, works its fields and waits for the notice that `message` finds. Several then reload, so
 * that the last checks read what was stored and not what the form still held. The `school` fixture
 * is the other side: through it tests change records while the page is open, arrange refused or
 * dropped requests, and read what was sent.
 */
import type { Locator, Page } from '@playwright/test'
import {
  answer,
  beSignedIn,
  choose,
  de,
  expect,
  fillSignIn,
  isPhone,
  picture,
  save,
  signIn,
  tab,
  test,
} from './support'

/**
 * Waits for the banner because a finished `goto` doesn't mean that the app has drawn itself; the
 * steps that follow can then count on the signed-in frame.
 */
const open = async (page: Page, name: string) => {
  await page.goto(`/personal-settings/${name}`)
  await expect(page.getByRole('banner')).toBeVisible()
}
/**
 * Gives back a locator, not a result, so it can be made before the notice appears and is looked up
 * anew at each check. The text matches as a part, so a longer notice that contains it counts too.
 */
const message = (page: Page, key: string) => page.getByRole('status').filter({ hasText: de(key) })

/**
 * The entries are the last parts of translation keys and stand in the order of the menu, which the
 * test compares as well. A new settings page has to be entered here at its place for each role
 * that sees it.
 */
const menus = [
  { who: 'admin', entries: ['profile', 'changePassword', 'notifications'] },
  {
    who: 'teacher',
    entries: ['profile', 'changePassword', 'teacher', 'notifications', 'calendarSettings'],
  },
  { who: 'student', entries: ['profile', 'changePassword', 'notifications', 'parents'] },
  { who: 'parent', entries: ['profile', 'changePassword'] },
]

// Makes one test per role, so one role's failure doesn't hide the others.
for (const { who, entries } of menus)
  test(`${who} finds the own settings`, async ({ page }) => {
    await signIn(page, who, '/personal-settings')
    const menu = page.locator('#app-content').getByRole('navigation')
    const links = menu.getByRole('link')
    // Given an array, `toHaveText` wants just as many links in the same order. For a parent that
    // means two and no third, so an entry shown to the wrong role fails here.
    await expect(links).toHaveText(entries.map((name) => de(`route.personalSettings.children.${name}`)))
    const title = page.locator('#app-content').getByText(de('route.personalSettings.children.profile'))
    // On a phone the menu and a settings page take turns: opening an entry removes the menu, and
    // the back link brings it again. On wider screens the first entry opens by itself.
    if (isPhone(page)) {
      await links.first().click()
      await expect(menu).toHaveCount(0)
      await page.getByRole('link', { name: de('btn.back') }).click()
      await expect(links).toHaveCount(entries.length)
    } else {
      await expect(page).toHaveURL('/personal-settings/profile')
      // The word can stand in the menu and on the page at once, and a locator with several hits
      // would be refused; `last` takes the one that comes latest in the document.
      await expect(title.last()).toBeVisible()
      // Going back has to end at the bare menu address and stay there, although arriving at that
      // address led on to the profile before.
      await page.goBack()
      await expect(page).toHaveURL('/personal-settings')
      await expect(links).toHaveCount(entries.length)
    }
  })

test('a profile keeps what was changed, emptied and picked', async ({ page, school }) => {
  await beSignedIn(page, 'teacher')
  await open(page, 'profile')
  const portrait = page.locator('#app-content').getByAltText('Felix Fischer')
  await page.locator('input[type=file]').setInputFiles(picture)
  // Before saving, the chosen picture is shown from the browser's own memory, hence `blob:`. After
  // the reload below the same image has to come as `data:`, which shows that it was stored.
  await expect(portrait).toHaveAttribute('src', /^blob:/)
  await tab(page, 'label.contact').click()
  await page.getByLabel(de('form.phone_mobile')).fill('0170 7654321')
  await expect(page.getByLabel(de('form.email'))).not.toBeEditable()
  await tab(page, 'label.address').click()
  // An emptied field has to be sent as empty. If the save left it out as having no value, the old
  // house number would be back after the reload.
  await page.getByLabel(de('form.house')).fill('')
  // The office corrects the record meanwhile.
  await school.change({ users: { teacher: { street: 'Neuer Weg' } } })
  await save(page)
  await expect(message(page, 'messages.successfully_sent')).toBeVisible()

  await page.reload()
  await expect(portrait).toHaveAttribute('src', /^data:image\/png/)
  await tab(page, 'label.contact').click()
  await expect(page.getByLabel(de('form.phone_mobile'))).toHaveValue('0170 7654321')
  await tab(page, 'label.address').click()
  await expect(page.getByLabel(de('form.house'))).toHaveValue('')
  // The form was loaded before the street changed. A save that also sent the untouched fields
  // would write the old street over the new one.
  await expect(page.getByLabel(de('form.street'))).toHaveValue('Neuer Weg')

  // What is wrong on another tab comes into sight.
  await tab(page, 'label.general').click()
  await page.getByLabel(de('form.first_name')).fill('')
  // Leaves the tab with the emptied name before saving, so the message can only be seen if the
  // page turns back to that tab by itself.
  await tab(page, 'label.address').click()
  await save(page)
  await expect(page.getByText('Dieses Feld muss ausgefüllt sein.')).toBeVisible()
  // Goes away from the faulty field once more, this time for a refusal about the picture, which
  // was not touched since the reload.
  await tab(page, 'label.address').click()
  const errors = { avatar: ['Dieses Bild ist zu groß.'] }
  await school.fail({ path: '/user/settings/general', status: 422, body: { errors } })
  await save(page)
  await expect(page.getByText('Dieses Bild ist zu groß.')).toBeVisible()
  // One request for each of the three saves: the stored one, the one with the empty first name and
  // the refused one. So the empty name was sent as well and not held back in the page.
  expect(await school.requests('PUT /user/settings/general')).toHaveLength(3)
})

test('without network a save tells no success and loses no text', async ({ page, school }) => {
  await beSignedIn(page, 'student')
  await open(page, 'profile')
  const place = page.getByLabel(de('form.place_of_birth'))
  await place.fill('Buxtehude')
  // Dropping nine requests and not one makes sure that a repeated attempt behind the same click
  // would fail too.
  await school.fail({ path: '/user/settings/general', mode: 'drop', times: 9 })
  const button = page.getByRole('button', { name: de('btn.save') })
  await button.click()
  await expect(page.getByText(de('messages.no_internet_connection'))).toBeVisible()
  // Counts once, at this moment. A retrying `toHaveCount(0)` would also be content after a wrong
  // success notice had faded away.
  expect(await message(page, 'messages.successfully_updated').count()).toBe(0)
  await expect(place).toHaveValue('Buxtehude')

  // The same button sends the text that stayed in the field; nothing is reloaded or typed again in
  // between.
  await school.mend()
  await button.click()
  await expect(message(page, 'messages.successfully_updated')).toBeVisible()
})

test('a one-time password has to be replaced first', async ({ page, school }) => {
  // The flag has to be set before signing in, because the sign-in itself is what must lead to the
  // password page.
  await school.start({ users: { teacher: { isOneTimePassword: true } } })
  await page.goto('/login')
  await fillSignIn(page, 'teacher')
  await expect(page).toHaveURL('/personal-settings/change-password')
  await expect(page.getByText(de('label.password_change_required'), { exact: true })).toBeVisible()
  await expect(page.getByLabel(de('form.current_password'))).toHaveCount(0)

  const bar = isPhone(page) ? page.locator('.v-bottom-navigation') : page.locator('.v-navigation-drawer')
  const warning = message(page, 'messages.please_set_up_password')
  // The ways out are functions, so each starts only after the one before was turned back. They
  // cover the main navigation, the browser's history and the settings' own links.
  for (const leave of [
    () => bar.getByRole('link', { name: de('route.calendar') }).click(),
    () => page.evaluate(() => void setTimeout(() => history.back())),
    () =>
      isPhone(page)
        ? page.getByRole('link', { name: de('btn.back') }).click()
        : page.getByRole('link', { name: de('route.personalSettings.children.profile') }).click(),
  ]) {
    await leave()
    // Exactly one: the warnings of several attempts must not pile up.
    await expect(warning).toHaveCount(1)
    await expect(page).toHaveURL('/personal-settings/change-password')
  }

  const password = page.getByLabel(de('form.new_password'))
  const confirmation = page.getByLabel(de('form.password_confirmation'))
  // Seven characters are one too few and eight are just enough, so the two attempts sit on both
  // sides of the limit. The empty request list shows that the short one was stopped in the page.
  await password.fill('sieben7')
  await confirmation.fill('sieben7')
  await save(page)
  await expect(page.getByText(/8 Zeichen/)).toBeVisible()
  expect(await school.requests('PUT /user/settings/reset-password')).toEqual([])
  await password.fill('achtacht')
  await confirmation.fill('achtacht')
  // The new password is saved, but requests for the user fail afterwards. The way to the dashboard
  // must not hang on them, or the user would stay locked on this page.
  await school.fail({ path: '/user', mode: 'drop', times: 9 })
  await confirmation.press('Enter')
  await expect(page).toHaveURL('/dashboard')
})

test('a signature is drawn, kept and deleted @plain', async ({ page }) => {
  await beSignedIn(page, 'admin')
  await open(page, 'profile')
  const button = page.getByRole('button', { name: de('label.signature') })
  const dialog = page.getByRole('dialog', { name: de('label.signature') })
  const dialogButton = (key: string) => dialog.getByRole('button', { name: de(key) })
  await button.click()
  await expect(dialogButton('btn.save')).toBeDisabled()
  const surface = dialog.locator('canvas')
  // The hover scrolls the canvas into view and sets the start of the stroke at 40/60 within it.
  // The box is measured after that, since scrolling moves it. `mouse.move` counts from the window:
  // a canvas at 100/200 gives an end at 250/320. The eight steps send moves in between, as a hand
  // would.
  await surface.hover({ position: { x: 40, y: 60 } })
  await page.mouse.down()
  const { x, y } = (await surface.boundingBox())!
  await page.mouse.move(x + 150, y + 120, { steps: 8 })
  await page.mouse.up()
  await dialogButton('btn.save').click()
  await expect(message(page, 'messages.signature_successfully_saved')).toBeVisible()
  await expect(dialog).toHaveCount(0)
  await expect(button).toHaveClass(/text-success/)

  await button.click()
  await expect(dialog.getByRole('img', { name: de('label.signature') })).toHaveAttribute('src', /^data:/)
  // A stored signature is shown as an image in place of the canvas, and with nothing newly drawn
  // there is nothing to save. Only deleting it brings the canvas back.
  await expect(surface).toHaveCount(0)
  await expect(dialogButton('btn.save')).toBeDisabled()
  await dialogButton('btn.clear').click()
  await answer(page, 'btn.delete')
  await expect(surface).toBeVisible()

  // After the reload neither the colour of the button nor the dialog may know the signature, so it
  // was deleted in the record too.
  await page.reload()
  await expect(button).not.toHaveClass(/text-success/)
  await button.click()
  await expect(surface).toBeVisible()
})

/**
 * The menu asks for the hour first and the minute second: ['13', '30'] clicks 13:00, then 13:30,
 * and ['08', '00'] clicks 08:00 twice. Waiting until the menu is gone keeps the next call from
 * clicking in an old one.
 */
async function pickTime(page: Page, group: Locator, label: string, [hour, minute]: [string, string]) {
  await group.getByLabel(de(label)).click()
  await page.getByRole('menuitem', { name: `${hour}:00` }).click()
  await page.getByRole('menuitem', { name: `${hour}:${minute}` }).click()
  await expect(page.getByRole('menu')).toHaveCount(0)
}

test('working hours differ from day to day', async ({ page, school }) => {
  await beSignedIn(page, 'teacher')
  await open(page, 'teacher-settings')
  // The office changes another one of these settings meanwhile.
  await school.change({ users: { teacher: { automaticPlaceholder: true } } })
  await choose(page, 'form.available_work_days', de('work_days_types.custom'))

  // Without `exact`, MO would also find the group MO–SO.
  const day = (name: string) => page.getByRole('group', { name, exact: true })
  // A time set for the whole week is handed to the single days. Sunday takes it too, though its
  // own field is locked.
  await pickTime(page, day('MO–SO'), 'start_time', ['08', '00'])
  for (const name of ['MO', 'SO']) await expect(day(name).getByLabel(de('start_time'))).toHaveValue('08:00')
  await expect(day('SO').getByLabel(de('start_time'))).toBeDisabled()

  // An end at 07:30 lies before the start at 08:00 taken over from the week. The refusal has to
  // stand at Tuesday alone, and go as soon as the time is corrected, before the next save.
  await pickTime(page, day('DI'), 'end_time', ['07', '30'])
  await save(page)
  const refusal = 'Das Ende muss nach dem Anfang liegen.'
  await expect(day('DI').getByText(refusal)).toBeVisible()
  await expect(page.getByText(refusal)).toHaveCount(1)
  await pickTime(page, day('DI'), 'end_time', ['13', '30'])
  await expect(page.getByText(refusal)).toHaveCount(0)
  await save(page)
  await expect(message(page, 'messages.successfully_sent')).toBeVisible()

  await page.reload()
  await expect(day('DI').getByLabel(de('end_time'))).toHaveValue('13:30')
  // Wednesday keeps the hours of the week, so Tuesday's change stayed with Tuesday.
  await expect(day('MI').getByLabel(de('start_time'))).toHaveValue('08:00')
  await expect(day('MI').getByLabel(de('end_time'))).toHaveValue('18:00')
  // The form was opened before the office switched this on, so the save must not have sent its old
  // value along.
  await expect(page.getByLabel(de('settings.teacher.automatic_placeholders'))).toBeChecked()
})

test('busy times are a choice only while students book placeholders', async ({ page, school }) => {
  await beSignedIn(page, 'teacher')
  await open(page, 'teacher-settings')
  const onlyPlaceholders = page.getByLabel(de('settings.teacher.only_placeholders'))
  const busyTime = page.getByLabel(de('settings.teacher.show_busy_time'))
  await expect(busyTime).toBeDisabled()
  await onlyPlaceholders.check()
  await busyTime.check()
  // Switching the first option off clears the second and doesn't merely lock it; switching it on
  // again must not bring the old tick back.
  await onlyPlaceholders.uncheck()
  await expect(busyTime).not.toBeChecked()
  await onlyPlaceholders.check()
  await expect(busyTime).not.toBeChecked()

  await open(page, 'calendar-settings')
  await choose(page, 'settings.teacher.booking_limit', 'Kein Limit')
  await save(page)
  await expect(message(page, 'messages.successfully_sent')).toBeVisible()
  const { body } = await school.request('PUT /teacher/settings/booking-limits')
  // The choice of no limit is sent as the number 0, not as null or left out.
  expect(body.bookingLimitMax).toBe(0)
})

test('notifications are switched one by one', async ({ page, school }) => {
  await beSignedIn(page, 'teacher')
  await open(page, 'notifications')
  const group = page.getByRole('button', { name: de('notifications.groups.events') })
  const method = (key: string) => page.getByRole('checkbox', { name: de(`notifications.sendMethods.${key}`) })
  await group.click()
  for (const key of ['mail', 'push', 'app']) {
    await method(key).uncheck()
    // Each request carries the whole list of methods that remain, so the next box waits until the
    // last request is through.
    await expect(page.getByRole('progressbar')).toHaveCount(0)
  }
  // The lists shrink with each box: mail goes first, then push. The app box stands for two
  // methods, `broadcast` and `database`, which leave together.
  const path = 'PUT /notifications/user/2/settings'
  expect((await school.requests(path)).map(({ body }) => body.sendMethod)).toEqual([
    ['broadcast', 'database', 'push'],
    ['broadcast', 'database'],
    [],
  ])
  await expect(group.getByText(de('notifications.groups.events'))).toHaveCSS(
    'text-decoration-line',
    'line-through',
  )

  await school.fail({
    path: '/notifications/user/2/settings',
    status: 422,
    body: { message: 'Nicht jetzt.' },
  })
  // A plain click, because `check` insists that the box ends up ticked, and here it has to fall
  // back after the refusal.
  await method('app').click()
  await expect(page.getByText('Nicht jetzt.')).toBeVisible()
  await expect(method('app')).not.toBeChecked()
})

for (const who of ['student', 'parent'])
  test(`the e-mail switch of a ${who} holds what the service has`, async ({ page, school }) => {
    await beSignedIn(page, who)
    // Has to be in the storage before the page opens, so that it is there when the page loads.
    if (who === 'parent') await page.evaluate(() => localStorage.setItem('parentSelectedStudentId', '2'))
    await open(page, 'notifications')
    const mail = page.getByRole('checkbox', { name: de('form.email') })
    await mail.uncheck()
    await expect(message(page, 'messages.successfully_updated')).toBeVisible()

    // Leaves and returns through the history, without `open`; the switch has to show the new state
    // then, not the one from the first visit.
    await page.evaluate(() => void setTimeout(() => history.back()))
    await expect(page).not.toHaveURL(/notifications/)
    await page.evaluate(() => void setTimeout(() => history.forward()))
    await expect(mail).not.toBeChecked()

    await school.fail({ path: '/student/switch-email-notifications', mode: 'drop', times: 9 })
    // `check` would fail here, since the dropped request must leave the switch off.
    await mail.click()
    await expect(mail).toBeEnabled()
    await expect(mail).not.toBeChecked()
  })
