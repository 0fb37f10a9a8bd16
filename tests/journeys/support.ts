import { randomUUID } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import {
  test as base,
  expect,
  type APIRequestContext,
  type BrowserContext,
  type Locator,
  type Page,
} from '@playwright/test'
import type { App } from 'vue'
import type { Fault } from '../../local-service/control'
import type { Slow } from '../../local-service/pace'
import type { PaymentAccount } from '../../local-service/payments/account'
import { clockAhead, moveClock } from './clock'

export { expect }

const read = (file: string | URL) => JSON.parse(readFileSync(file, 'utf8')) as Record<string, unknown>
const german = new URL('../../local-service/locales/de/', import.meta.url)
const catalogue = Object.assign(
  {},
  ...readdirSync(german).map((file) => read(new URL(file, german))),
) as object
const ownTexts = read(new URL('../../src/locales/own/de.json', import.meta.url))

/** What a German user reads for a key, so that a story doesn't break when a wording gets better. */
export function de(key: string, values: Record<string, string | number> = {}): string {
  const text =
    ownTexts[key] ??
    key.split('.').reduce<unknown>((group, name) => (group as Record<string, unknown>)?.[name], catalogue)
  if (typeof text !== 'string') throw new Error(`No German text for ${key}`)
  return text.replace(/\{(\w+)\}/g, (_, name: string) => String(values[name] ?? ''))
}

type Changes = {
  size?: 'small' | 'large'
  isCalendarEmpty?: boolean
  /** Milliseconds that an online payment takes to arrive. */
  paymentDelay?: number
  /** The school's account at the payment provider. */
  paymentAccount?: PaymentAccount
  school?: object
  users?: Record<string, object>
}
type Entry = {
  method: string
  path: string
  query: Record<string, unknown>
  body: Record<string, unknown>
  headers: Record<string, string>
  status: number
}

function first<Item>([item]: Item[]): Item {
  if (item === undefined) throw new Error('There is none')
  return item
}

/** A driving school of the test's own, with what a test may do to it. */
export class School {
  constructor(
    private readonly context: BrowserContext,
    private readonly url: string,
    readonly name = randomUUID(),
  ) {}

  /** Lets this browser, or a second one, into the school. */
  async admit(context = this.context) {
    await context.addCookies([{ name: 'school', value: this.name, url: this.url }])
    await context.addInitScript(moveClock, clockAhead)
  }

  private async steer<Result = unknown>(method: string, path: string, data?: object): Promise<Result> {
    const answer = await this.context.request.fetch(`${this.url}/local${path}`, { method, data })
    return (await answer.json()) as Result
  }

  start = (changes: Changes) => this.steer('POST', '/school', changes)
  change = (changes: Changes) => this.steer('PATCH', '/school', changes)
  fail = (fault: Fault) => this.steer('POST', '/faults', fault)
  mend = () => this.steer('DELETE', '/faults')
  broadcast = (channel: string, event: string, data: object) =>
    this.steer<number>('POST', '/broadcast', { channel, event, data })
  /** The support team answers a ticket, in HTML. */
  answerTicket = (id: number, text: string) => this.steer('POST', `/tickets/${id}/response`, { text })
  publishVersion = (number: string) => this.steer('POST', '/versions', { number })
  cutConnections = (refuseFor: number) => this.steer('POST', '/connections/close', { refuseFor })
  mails = () => this.steer<{ to: string; subject: string; link: string }[]>('GET', '/mails')
  slowDown = (what?: Slow) => this.steer('POST', '/slow', { what })
  speakPlainly = () => this.steer('POST', '/plain')
  forgetRequests = () => this.steer('DELETE', '/requests')
  async requests(path?: string) {
    const all = await this.steer<Entry[]>('GET', '/requests')
    return path ? all.filter((entry) => `${entry.method} ${entry.path}` === path) : all
  }
  /** The first request of its kind, which must have been sent. */
  request = async (path: string) => first(await this.requests(path))
  /** What the latest of its kind asked for, such as the filters of a list. */
  query = async (path: string) => (await this.requests(path)).at(-1)?.query
  mail = async () => first(await this.mails())
}

/**
 * What the browser itself says of refused requests; the program has its own words for them. And what the kit says of tabs
 * that get narrower while it scrolls them, when their font comes.
 */
const expected = /Failed to load resource|WebSocket connection|Scroll target is not reachable/

function watch(page: Page, faults: string[]) {
  page.on('pageerror', (error) => faults.push(error.message))
  page.on('console', (message) => {
    if (['error', 'warning'].includes(message.type()) && !expected.test(message.text()))
      faults.push(message.text())
  })
}

export interface Options {
  /** The service speaks plainly, as `local-service/plain.ts` says. */
  isPlain: boolean
  /** What takes its time, as `local-service/pace.ts` says. */
  slow: Slow | undefined
}

interface Fixtures {
  school: School
  /** Lets somebody else into the school, signed in on a device of the same kind. */
  join: (username: string, address?: string) => Promise<Page>
  /** Console messages that the test has met; it removes those that it expects. */
  faults: string[]
}

export const test = base.extend<Fixtures & Options>({
  isPlain: [false, { option: true }],
  slow: [undefined, { option: true }],
  school: [
    async ({ context, baseURL, isPlain, slow }, use) => {
      const school = new School(context, baseURL!)
      await school.admit()
      if (isPlain) await school.speakPlainly()
      if (slow) await school.slowDown(slow)
      await use(school)
    },
    { auto: true },
  ],
  faults: [
    async ({ page }, use) => {
      const faults: string[] = []
      watch(page, faults)
      await use(faults)
      expect(faults).toEqual([])
    },
    { auto: true },
  ],
  join: async ({ browser, school, faults }, use) => {
    const contexts: BrowserContext[] = []
    await use(async (username, address) => {
      const context = await browser.newContext()
      contexts.push(context)
      await school.admit(context)
      const page = await context.newPage()
      watch(page, faults)
      await signIn(page, username, address)
      return page
    })
    for (const context of contexts) await context.close()
  },
})

export async function tokenOf(request: APIRequestContext, username: string) {
  const answer = await request.post('/api/v1/login', { data: { username, password: 'fahrschule' } })
  return ((await answer.json()) as { access_token: string }).access_token
}

/** Gives the device a session. What it opens next, it opens signed in. */
export async function beSignedIn(page: Page, username: string) {
  // A page of the same origin that costs nothing.
  await page.goto('/favicon.svg')
  const token = await tokenOf(page.request, username)
  await page.evaluate((token) => localStorage.setItem('accessToken', token), token)
}

/** Opens the program, signed in. */
export async function signIn(page: Page, username: string, address = '/dashboard') {
  await beSignedIn(page, username)
  await page.goto(address)
  await expect(page.getByRole('banner')).toBeVisible()
}

export async function fillSignIn(page: Page, username: string, password = 'fahrschule') {
  await page.getByLabel(de('validation.fields.username')).fill(username)
  await page.getByLabel(de('validation.fields.password'), { exact: true }).fill(password)
  await page.getByRole('button', { name: de('sign_in'), exact: true }).click()
}

export const button = (page: Page, key: string) => page.getByRole('button', { name: de(key), exact: true })

/** A record in a list, as a card or a row. */
export const item = (page: Page, text: string) => page.locator('.item').filter({ hasText: text })
/** Chooses from its menu. */
export async function act(page: Page, text: string, key: string) {
  await item(page, text)
    .getByRole('button', { name: de('label.actions') })
    .click()
  await page.getByRole('menuitem', { name: de(key), exact: true }).click()
}

/** What the program asks before it goes on. */
export const question = (page: Page) => page.locator('.question')
/** Chooses the answer with this text. */
export const answer = (page: Page, key: string) =>
  question(page)
    .getByRole('button', { name: de(key), exact: true })
    .click()

/** The dialog in front, or the one with this title. */
export const dialog = (page: Page, key?: string) =>
  page.getByRole('dialog', { name: key && de(key), exact: true }).last()
/** Its buttons and its fields. */
export const action = (page: Page, key: string) =>
  dialog(page).getByRole('button', { name: de(key), exact: true })
export const field = (page: Page, key: string) => dialog(page).getByLabel(de(key), { exact: true }).first()

export const tab = (page: Page, key: string) => page.getByRole('tab', { name: de(key) })
export const save = (page: Page) => button(page, 'btn.save').click()

/** On large screens it is always open. */
export async function openDrawer(page: Page) {
  const menu = page.getByRole('banner').getByRole('button', { name: de('route.menu'), exact: true })
  if (isPhone(page)) await menu.click()
  await expect(page.locator('.v-navigation-drawer').first()).toBeInViewport()
}

/** Signs on the pad that is open. */
export async function drawSignature(pad: Locator) {
  const page = pad.page()
  const surface = pad.getByRole('img', { name: de('label.signature') })
  // The pad moves while it opens.
  await surface.hover()
  const { x, y } = (await surface.boundingBox())!
  await page.mouse.move(x + 20, y + 20)
  await page.mouse.down()
  await page.mouse.move(x + 120, y + 90, { steps: 5 })
  await page.mouse.up()
}

/** A picture for an upload, which takes no other file. */
export const picture = {
  name: 'bild.png',
  mimeType: 'image/png',
  buffer: Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
    'base64',
  ),
}

export async function pickDay(field: Locator, day: string) {
  const page = field.page()
  await field.click()
  const days = page.locator('.v-date-picker-month__day:not(.v-date-picker-month__day--adjacent)')
  await days.getByText(day, { exact: true }).click()
  // Some fields take a day at once.
  const ok = button(page, 'btn.ok')
  if (await ok.isVisible()) await ok.click()
}

export async function pickHour(field: Locator, hour: string) {
  const page = field.page()
  await field.click()
  // The clock moves while it opens, and its hand lies over the hours.
  await button(page, 'btn.cancel').last().hover()
  await page.locator('.v-time-picker-clock').getByText(hour, { exact: true }).click({ force: true })
  await button(page, 'btn.ok').click()
}

/** The first and the last day of last month, in the field of a period. */
export async function chooseLastMonth(page: Page) {
  await page.getByRole('textbox', { name: de('label.filter_by_date') }).click()
  const picker = page.getByRole('dialog')
  await picker.getByRole('button', { name: 'Vorheriger Monat' }).click()
  const days = picker.getByRole('gridcell').getByRole('button')
  await days.first().click()
  await days.last().click()
  await picker.getByRole('button', { name: de('btn.ok') }).click()
}

/** What is written to an address is done, and only the answer is lost on its way. */
export const loseAnswers = (page: Page, address: string | RegExp, times = Infinity) =>
  page.route(address, async (route) => {
    if (route.request().method() === 'GET' || times-- <= 0) return route.fallback()
    await route.fetch()
    await route.abort()
  })

function gate() {
  let open = () => {}
  const isOpen = new Promise<void>((resolve) => (open = resolve))
  return { open, isOpen }
}

/** Holds back the answers of an address until the function that it gives is called, however long the story takes. */
export async function holdAnswers(page: Page, address: string) {
  const { open, isOpen } = gate()
  await page.route(address, async (route) => {
    const response = await route.fetch()
    await isOpen
    await route.fulfill({ response })
  })
  return open
}

/** Holds back the news in which a word stands, as `holdAnswers` does. The page connects only after this. */
export async function holdNews(page: Page, word: string) {
  const { open, isOpen } = gate()
  await page.routeWebSocket('**/app/**', (connection) => {
    connection.connectToServer().onMessage(async (news) => {
      if (news.includes(word)) await isOpen
      connection.send(news)
    })
  })
  return open
}

/** Chooses from a list, which closes again when the page beside it is still moving. */
export async function pick(choice: Locator, name: string | RegExp) {
  const option = choice.page().getByRole('option', { name, exact: true }).first()
  await expect(async () => {
    await choice.press('ArrowDown')
    await option.click({ timeout: 2000 })
  }).toPass()
}

/** Chooses from the list with this name, several where it takes several. */
export async function choose(page: Page, key: string, ...options: (string | RegExp)[]) {
  const choice = page.getByRole('combobox', { name: de(key), exact: true })
  for (const option of options) await pick(choice, option)
  if ((await choice.getAttribute('aria-expanded')) === 'true') await choice.press('Escape')
}

/**
 * Goes to another address of the program, as a link or a tapped push message does, until a page is there. That may be another
 * one, also of a newly loaded program.
 */
export async function follow(page: Page, address: string) {
  await page.evaluate((address) => {
    const root = document.querySelector<HTMLElement & { __vue_app__: App }>('#app')!
    const { $router } = root.__vue_app__.config.globalProperties
    root.dataset.way = address
    const stop = $router.afterEach(() => {
      delete root.dataset.way
      stop()
    })
    void $router.push(address)
  }, address)
  await expect(page.locator('[data-way]')).toHaveCount(0)
}

export const isPhone = (page: Page) => (page.viewportSize()?.width ?? 0) < 600
