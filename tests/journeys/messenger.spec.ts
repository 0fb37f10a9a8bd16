/*
 * Plays conversations between students, instructors, parents and the school's administrators, with
 * one side in the browser and the other in a second page or sent as plain requests. The helpers at
 * the top find the rooms, the message field, the log and the counter in the menu. The tests follow
 * a message from writing to being read, and disturb that path with lost answers, cut connections,
 * covered windows and wrong clocks. Where requests are counted, `school.forgetRequests` first
 * clears those made by the preparations.
 */
import { randomUUID } from 'node:crypto'
import type { Page } from '@playwright/test'
import { as } from './appointmentDialog'
import { button, de, expect, follow, holdAnswers, isPhone, pick, signIn, test } from './support'

/**
 * Matches any text in the entry, so a room can be found by the name of the partner or by its
 * latest message, as with "Danke" or "Hallo".
 */
const room = (page: Page, name: string) =>
  page.getByRole('complementary').getByRole('link').filter({ hasText: name })
const field = (page: Page) => page.getByLabel(de('label.message'), { exact: true })
const texts = (page: Page) => page.getByRole('log').locator('.text')
/** In the menu; phones have a bar below it. */
const entry = (page: Page, path: string) => page.locator(`a[href="${path}"]`).last()
/**
 * The whole menu entry and not just its number, so checks have to use "contains".
 */
const badge = (page: Page) => entry(page, '/messenger')
const sign = (page: Page, state: string) =>
  page.getByRole('log').getByRole('img', { name: de(`label.message_${state}`), exact: true })

const filters = (page: Page) =>
  page.getByRole('complementary').getByRole('button', { name: de('label.filters') })

/** An open room reads what arrives a moment later, by asking for it. */
const reading = (page: Page, message: string) =>
  page.waitForResponse(
    async (answer) => /\/messages\?/.test(answer.url()) && (await answer.text()).includes(message),
  )

/** Another tab covers the program, or its user is back. */
const cover = (page: Page, hidden: boolean) =>
  page.evaluate((value) => {
    // An own property hides the browser's getter, and `configurable` lets the next call define it
    // again. Setting it triggers nothing, hence the event sent by hand.
    Object.defineProperty(document, 'hidden', { value, configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  }, hidden)

async function say(page: Page, message: string) {
  await field(page).fill(message)
  await field(page).press('Enter')
}

test('a student writes to an instructor, who hears of it on another page and answers', async ({
  page,
  join,
}) => {
  // Joins before the student writes, so that the message reaches an open page and can raise a
  // notice there.
  const teacher = await join('teacher2')
  await signIn(page, 'student', '/messenger')
  await room(page, 'Aylin Schulz').click()
  await say(page, 'Bin gleich da')
  const toast = teacher.getByText(de('messages.new_message_from', { name: 'Mila Meyer' }))
  await expect(toast).toBeVisible()
  await expect(badge(teacher)).toContainText('1')

  await badge(teacher).click()
  // New messages are counted in two places, in the menu and at the room. Opening the room has to
  // clear both.
  const unseen = room(teacher, 'Mila Meyer').getByRole('img', { name: de('label.unseen_messages') })
  await expect(unseen).toHaveText('1')
  await room(teacher, 'Mila Meyer').click()
  await expect(badge(teacher)).not.toContainText('1')
  await expect(unseen).toHaveCount(0)
  // At the pace of a person, and not all of it before the room's channel is joined.
  await field(teacher).pressSequentially('Kein Problem', { delay: 200 })
  await expect(page.getByRole('img', { name: de('label.typing') })).toBeVisible()
  await field(teacher).press('Enter')
  await expect(texts(page)).toHaveText(['Bin gleich da', 'Kein Problem'])

  // What arrives in the open room is read there, also for the service.
  const read = reading(teacher, 'Danke')
  await say(page, 'Danke')
  await expect(texts(teacher)).toHaveText(['Bin gleich da', 'Kein Problem', 'Danke'])
  await read
  // Loads everything anew, so the counter now shows what the service has stored and not what the
  // page remembers.
  await teacher.goto('/messenger')
  await expect(room(teacher, 'Mila Meyer')).toContainText('Danke')
  await expect(badge(teacher)).not.toContainText('1')

  // The instructor is on the overview with no room open, so this message stays new.
  await say(page, 'Bis gleich')
  await expect(badge(teacher)).toContainText('1')
  const otherDevice = await as(page.request, 'teacher2')
  // Fetching the messages marks them as read for this user. The room's id is taken from the
  // address of the student's page.
  await otherDevice('GET', `/messenger/rooms/${new URL(page.url()).searchParams.get('r')}/messages`)
  // Stands for the return to the tab, upon which the page asks again and learns what was read
  // elsewhere.
  await teacher.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await expect(badge(teacher)).not.toContainText('1')
})

test('what is half written stays with its conversation, and nothing is read twice after a clock that is ahead', async ({
  page,
  school,
}) => {
  const student = await as(page.request, 'student2')
  const id = randomUUID()
  // The sender chooses the id of the room, so it can be used in addresses and paths without
  // reading an answer.
  await student('POST', '/messenger/rooms/dialog', { id, participantId: 2 })
  /** Milliseconds by which the sender's clock is ahead. */
  const write = (message: string, ahead = 0) =>
    student('POST', `/messenger/rooms/${id}/messages/store`, {
      id: randomUUID(),
      message,
      createdAt: new Date(Date.now() + ahead),
    })
  await signIn(page, 'teacher', `/messenger?r=${id}`)
  // Dated a minute into the future. "Danke", sent further down with the right time, normally bears
  // an earlier date although it arrives later, and must still count as the latest message and as
  // read.
  await write('Wann?', 60_000)
  await expect(texts(page)).toHaveText(['Wann?'])
  await field(page).fill('Um')
  await entry(page, '/calendar').click()
  await badge(page).click()
  await room(page, 'Fahrschule Nordlicht').click()
  // Another room starts with an empty field; the draft belongs to the one it was written in.
  await expect(field(page)).toHaveValue('')
  await follow(page, `/messenger?r=${id}`)
  await expect(field(page)).toHaveValue('Um')
  // Breaks the line instead of sending. The text is compared below as "Um acht", because
  // Playwright treats a line break like a space there.
  await field(page).press('Shift+Enter')
  await field(page).pressSequentially('acht')
  await button(page, 'btn.send').click()
  // Pressing the button must not take the focus away, or the next message would need another
  // click.
  await expect(field(page)).toBeFocused()
  await expect(texts(page)).toHaveText(['Wann?', 'Um acht'])

  const read = reading(page, 'Danke')
  await write('Danke')
  await read
  await page.goto('/messenger')
  await expect(room(page, 'Danke')).toBeVisible()
  await expect(room(page, 'Danke').getByRole('img', { name: de('label.unseen_messages') })).toHaveCount(0)

  // Behind another tab nothing is read, whatever the line does meanwhile.
  await room(page, 'Danke').click()
  await expect(texts(page)).toHaveCount(3)
  await cover(page, true)
  await school.forgetRequests()
  await write('Bist du da?')
  // One unread message belongs to another room throughout. So the counter goes from 2 to 3 with
  // the two messages sent here, and back to 1 once this room is read.
  await expect(badge(page)).toContainText('2')
  await school.cutConnections(0)
  await write('Hallo?')
  await expect(async () => {
    // Windows that nobody looks at let the others go first.
    await cover(page, true)
    await expect(badge(page)).toContainText('3', { timeout: 1000 })
  }).toPass()
  // The counter rose without the room's messages being fetched, since fetching them would mark
  // them as read.
  expect(await school.requests(`GET /messenger/rooms/${id}/messages`)).toEqual([])
  await cover(page, false)
  // Three from before and the two that came in while the window was covered.
  await expect(texts(page)).toHaveCount(5)
  await expect(badge(page)).toContainText('1')
})

test('two administrators answer as the school, which is there while one of them is', async ({
  page,
  join,
}) => {
  const offices = [await join('admin'), await join('admin2')]
  await signIn(page, 'student2', '/messenger')
  await room(page, 'Fahrschule Nordlicht').click()
  await say(page, 'Ist das Büro offen?')
  for (const [index, office] of offices.entries()) {
    await office.goto('/messenger')
    const latest = office.getByRole('complementary').getByRole('link').first()
    // Waits until the right room is on top before clicking. The first administrator finds the
    // question there, the second the answer of the first.
    await expect(latest).toContainText(/Büro|Antwort/)
    await latest.click()
    await say(office, `Antwort ${index + 1}`)
    await expect(texts(page).last()).toHaveText(`Antwort ${index + 1}`)
  }
  // Two people have answered in a row, yet the student sees one sender: the school's name stands
  // once above both.
  await expect(page.getByRole('log').getByText('Fahrschule Nordlicht', { exact: true })).toHaveCount(1)
  await expect(page.getByText(de('label.online'), { exact: true })).toBeVisible()

  // Leaving the program ends this administrator's presence. The school stays online through the
  // second and goes offline when that one leaves too.
  await offices[0]!.goto('about:blank')
  await expect(page.getByText(de('label.online'), { exact: true })).toBeVisible()
  await offices[1]!.goto('about:blank')
  await expect(page.getByText(de('label.offline'), { exact: true })).toBeVisible()
})

test('a parent reads what the child writes, and can write nothing', async ({ page }) => {
  const child = await as(page.request, 'student2')
  const id = randomUUID()
  // Without a `participantId` the conversation is with the school.
  await child('POST', '/messenger/rooms/dialog', { id })
  await child('POST', `/messenger/rooms/${id}/messages/store`, {
    id: randomUUID(),
    message: 'Ist das Büro offen?',
    createdAt: new Date(),
  })
  // Runs before the scripts of the page, so the child is already selected when the program starts.
  await page.addInitScript(() => localStorage.setItem('parentSelectedStudentId', '2'))
  await signIn(page, 'parent', '/messenger')
  await room(page, 'Fahrschule Nordlicht').click()
  await expect(texts(page)).toHaveText(['Ist das Büro offen?'])
  await expect(field(page)).toHaveCount(0)
})

test('the first message from a profile makes one room, however often it is sent @slow-answers', async ({
  page,
  school,
}) => {
  await signIn(page, 'admin', '/students/1')
  const write = button(page, 'chat.write_a_message')
  // Waits for the profile to be drawn. On a phone writing is found behind the actions button,
  // elsewhere it is in sight right away.
  await expect(write.or(button(page, 'label.actions')).first()).toBeVisible()
  if (isPhone(page)) await button(page, 'label.actions').click()
  await write.click()
  const dialog = { method: 'POST', path: '/messenger/rooms/dialog' }
  await school.fail({ ...dialog, status: 422, body: {} })
  // Holds back the refusal until `refuse` is called. Meanwhile two messages are sent and a third
  // is begun, so all three depend on a room that will not be made.
  const refuse = await holdAnswers(page, '**/messenger/rooms/dialog')
  await say(page, 'Guten Tag')
  await say(page, 'Haben Sie Zeit?')
  await field(page).fill('Heute?')
  refuse()
  await expect(sign(page, 'error')).toHaveCount(2)
  // Nothing written is lost: the two that failed come back into the field ahead of the unfinished
  // one, in the order of writing, each on its own line.
  await expect(field(page)).toHaveValue('Guten Tag\nHaben Sie Zeit?\nHeute?')

  await school.forgetRequests()
  // The answer takes a second, which leaves time to press Enter twice, leave the page, return and
  // write on before the room exists.
  await school.fail({ ...dialog, mode: 'late', delay: 1000 })
  await field(page).press('Enter')
  await field(page).press('Enter')
  // What is written while the room is made follows, also from who has left it.
  await entry(page, '/dashboard').click()
  await expect(field(page)).toHaveCount(0)
  await page.goBack()
  await say(page, 'Oder morgen?')
  // The three recovered lines went out as one message despite the second Enter, and "Oder morgen?"
  // is the other.
  await expect(sign(page, 'arrived')).toHaveCount(2)
  await expect(field(page)).toHaveValue('')
  expect(await school.requests('POST /messenger/rooms/dialog')).toHaveLength(1)

  // It arrives, and its answer is lost.
  await page.route('**/messages/store', (route) => route.fetch().then(() => route.abort()), { times: 1 })
  await say(page, 'Bis morgen')
  await expect(sign(page, 'arrived')).toHaveCount(3)
  await page.reload()
  // The reload shows what the service holds: "Bis morgen" stands there once although its answer
  // was lost. The `s` flag lets the dot cross the line breaks of the first message.
  await expect(texts(page)).toHaveText([/^Guten Tag\s.*Heute\?$/s, 'Oder morgen?', 'Bis morgen'])
})

test('a long conversation over New Year is read up to its first message, and the view never jumps', async ({
  page,
}) => {
  const student = await as(page.request, 'student')
  const id = randomUUID()
  await student('POST', '/messenger/rooms/dialog', { id })
  const write = (message: string, createdAt: Date) =>
    student('POST', `/messenger/rooms/${id}/messages/store`, { id: randomUUID(), message, createdAt })
  // One message an hour from half past midnight on 29 December; month 11 is December. Hours beyond
  // 23 run into the following days: number 25 falls on 30 December at 0:30, and number 120 on 2
  // January at 23:30.
  for (let hour = 0; hour < 120; hour++) await write(`Nummer ${hour + 1}.`, new Date(2025, 11, 29, hour, 30))

  await signIn(page, 'admin', `/messenger?r=${id}`)
  const log = page.getByRole('log')
  const message = (number: number) => log.getByText(`Nummer ${number}.`, { exact: true })
  await expect(message(120)).toBeInViewport()
  // The log loads thirty at a time. With 120 as the latest, 91 is the oldest at first; scrolling
  // up adds 61 to 90, then 31 to 60, then 1 to 30.
  for (const oldest of [91, 61, 31]) {
    await expect(message(oldest)).toHaveCount(1)
    const before = await message(oldest).evaluate((element) => {
      // Close enough to the top to have older messages loaded. The position is measured in the
      // same step, before they can arrive and push the content down.
      element.closest('[role=log]')!.scrollTop = 150
      return element.getBoundingClientRect().y
    })
    await expect(message(oldest - 30)).toHaveCount(1)
    const after = await message(oldest).evaluate((element) => element.getBoundingClientRect().y)
    // The message that was in view has to stay where it was; a few pixels are allowed for
    // rounding.
    expect(Math.abs(after - before)).toBeLessThan(3)
  }
  // Pages end in the middle of a day, for instance with number 91 on 1 January at 18:30. Each day
  // must still have one heading.
  await expect(log.locator('.day')).toHaveText(['29. Dez.', '30. Dez.', '31. Dez.', '1. Jan.', '2. Jan.'])

  await log.evaluate((pane) => (pane.scrollTop = 0))
  await write('Gutes neues Jahr!', new Date())
  await expect(log.getByText('Gutes neues Jahr!')).toHaveCount(1)
  // Someone reading at the very top is not carried down by a new message; the button below does
  // that on demand.
  await expect(message(1)).toBeInViewport()
  await button(page, 'label.to_latest_message').click()
  await expect(log.getByText('Gutes neues Jahr!')).toBeInViewport()
  // A long answer leaves it in sight, as does the keyboard of a phone.
  await field(page).fill('Danke,\n\n\n\ngleichfalls!')
  await expect(log.getByText('Gutes neues Jahr!')).toBeInViewport({ ratio: 1 })
})

test('whoever has missed more than a page of messages finds them all, also after another tab', async ({
  page,
  school,
}) => {
  const student = await as(page.request, 'student2')
  const id = randomUUID()
  await student('POST', '/messenger/rooms/dialog', { id, participantId: 2 })
  // The number of the last message written. `write` carries on from it up to a given number, and
  // `all` builds the expected texts from it, so both stay in step.
  let count = 0
  async function write(until: number) {
    while (count < until) {
      const message = `Nummer ${++count}.`
      // One second apart and starting an hour back, so the order by date is clear however fast the
      // requests follow each other.
      const createdAt = new Date(Date.now() - 3_600_000 + count * 1000)
      await student('POST', `/messenger/rooms/${id}/messages/store`, { id: randomUUID(), message, createdAt })
    }
  }
  const all = () => Array.from({ length: count }, (_, index) => `Nummer ${index + 1}.`)
  await write(20)
  await signIn(page, 'teacher', `/messenger?r=${id}`)
  await expect(texts(page)).toHaveText(all())
  await school.cutConnections(3000)
  // 66 messages arrive while the connection is down, more than two pages of thirty, so fetching
  // the latest page would leave a gap.
  await write(86)
  await expect(texts(page)).toHaveText(all())

  await cover(page, true)
  await school.cutConnections(3000)
  await write(150)
  // What is heard again doesn't tell what was missed before it.
  await expect(async () => {
    await cover(page, true)
    // Sends another message with each try until one is seen to arrive, which proves that the
    // connection is back. How many it takes is open, which is why the count is kept in a variable.
    await write(count + 1)
    await expect(texts(page).last()).toHaveText(`Nummer ${count}.`, { timeout: 1000 })
  }).toPass()
  // Another page's worth on top, so the messages missed earlier no longer lie within the latest
  // thirty.
  await write(count + 30)
  await cover(page, false)
  await expect(texts(page)).toHaveText(all())
})

test('among thousands, an administrator finds the last of one name, and a link opens an old room', async ({
  page,
  school,
}) => {
  const last = { firstName: 'Zora', lastName: 'Müller', fullName: 'Zora Müller' }
  await school.start({ size: 'large', users: { student3999: last } })
  // Of 4,000 conversations the one in which most time has passed, with something new.
  const student = await as(page.request, 'student')
  const { id } = await student('POST', '/messenger/rooms/dialog', { id: randomUUID() })
  await student('POST', `/messenger/rooms/${id}/messages/store`, {
    id: randomUUID(),
    message: 'Lange her',
    createdAt: new Date(2020, 0),
  })
  await signIn(page, 'admin', '/messenger')
  await page.locator('[name=search-participants]').pressSequentially('Müller')
  const contacts = page.getByRole('group', { name: de('label.contacts') }).getByRole('button')
  const sought = contacts.filter({ hasText: last.fullName })
  await expect(async () => {
    // Jumps far beyond the end, which stops at the last row loaded so far. The list grows as more
    // is fetched, so the loop scrolls again until the name turns up.
    await contacts.last().evaluate((row) => row.closest('.scroller')!.scrollTo({ top: 1e6 }))
    await expect(sought).toHaveCount(1, { timeout: 300 })
  }).toPass()
  await sought.click()
  await expect(field(page)).toBeVisible()

  await expect(badge(page)).toContainText('2')
  // This room has one message. The check that the number differs after following the link shows
  // that the log really belongs to the other room.
  await expect(texts(page)).toHaveCount(1)
  await follow(page, `/messenger?r=${id}`)
  await expect(texts(page).first()).toHaveText('Lange her')
  await expect(texts(page)).not.toHaveCount(1)
  await expect(badge(page)).toContainText('1')
  await follow(page, '/messenger?r=unknown')
  // An id that doesn't exist is dropped from the address, which leaves the overview.
  await expect(page).toHaveURL(/\/messenger$/)

  await filters(page).click()
  await pick(
    page.getByRole('combobox', { name: de('label.filter_by_participant_type') }),
    de('list.teachers'),
  )
  await button(page, 'btn.ok').click()
  // Asked repeatedly, because the click returns before the filtered list has been requested.
  await expect.poll(() => school.query('GET /messenger/rooms')).toMatchObject({ userType: 'teacher' })
  if (!isPhone(page)) await expect(page.getByText(de('label.select_a_chat'))).toBeVisible()
})

test('an instructor filters what is new, and finds the school once; without an answer nothing is lost', async ({
  page,
  school,
  join,
}) => {
  const student = await as(page.request, 'student2')
  const id = randomUUID()
  await student('POST', '/messenger/rooms/dialog', { id, participantId: 2 })
  await student('POST', `/messenger/rooms/${id}/messages/store`, {
    id: randomUUID(),
    message: 'Hallo',
    createdAt: new Date(),
  })
  await signIn(page, 'teacher', '/messenger')
  const schoolRoom = room(page, 'Fahrschule Nordlicht')
  await expect(schoolRoom).toHaveCount(1)
  await filters(page).click()
  await page.getByLabel(de('label.unseen_messages'), { exact: true }).check()
  await button(page, 'btn.ok').click()
  await expect(schoolRoom).toHaveCount(0)
  await expect(room(page, 'Hallo')).toBeVisible()
  // The value is the text "true", as it is read from the address of the request.
  expect(await school.query('GET /messenger/rooms')).toMatchObject({ unseenMessages: 'true' })
  await filters(page).click()
  await button(page, 'btn.clear').click()
  await page.keyboard.press('Escape')
  await expect(schoolRoom).toHaveCount(1)

  await entry(page, '/calendar').click()
  // The list of rooms is gone with the page, so the next click can't hit a leftover entry.
  await expect(schoolRoom).toHaveCount(0)
  await entry(page, '/messenger').click()
  await schoolRoom.click()
  await expect(page.getByText(de('label.offline'), { exact: true })).toBeVisible()
  // The page is not reloaded in between: it has to learn by itself that someone from the school
  // has come.
  await join('admin')
  await expect(page.getByText(de('label.online'), { exact: true })).toBeVisible()

  // From here on requests for rooms and their messages fail, so what follows has to work with what
  // the page already has.
  await school.fail({ path: '/messenger/rooms*', mode: 'drop', times: 99 })
  await say(page, 'Hört mich jemand?')
  await expect(sign(page, 'error')).toBeVisible()
  if (isPhone(page)) await button(page, 'btn.back').click()
  await room(page, 'Hallo').click()
  // The room opened without an answer says so in full view and keeps the message that was there.
  // The unsent text of the other room must not appear here.
  await expect(page.getByRole('log').getByRole('alert')).toBeInViewport({ ratio: 1 })
  await expect(texts(page)).toHaveText(['Hallo'])

  // Instructors write to students, and nobody to oneself.
  if (isPhone(page)) await button(page, 'btn.back').click()
  else await expect(field(page)).toBeFocused()
  const query = 'Felix Fischer'
  await page.locator('[name=search-participants]').fill(query)
  await expect(page.getByText(de('label.no_search_results_for', { query }))).toBeVisible()
})
