import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { AxeResults } from 'axe-core'
import type { Page } from '@playwright/test'
import { leftOut } from '../../scripts/slim'
import { button, expect, follow, isPhone, signIn, test } from './support'

/**
 * Walks as each kind of user through all pages that the router knows, opens what its buttons open, and lets axe look at
 * it. A new page is met by itself. A fault reads: page › what was opened: rule, place, what to do. The windows are as small
 * as people have them: all that opens must fit there, or scroll.
 */
const axe = readFileSync(createRequire(import.meta.url).resolve('axe-core/axe.min.js'), 'utf8')

const people: {
  who: string
  account?: string
  remembered?: Record<string, string>
  /** Whoever has many pages walks them in several walks. */
  walks?: number
  /** On phones these two see all that the others do. */
  alsoOnPhones?: boolean
}[] = [
  { who: 'a guest' },
  {
    who: 'an administrator',
    account: 'admin',
    walks: 4,
    alsoOnPhones: true,
    remembered: { otherAccounts: '[{"id":2,"type":"teacher","name":"Felix Fischer","avatar":null}]' },
  },
  { who: 'a teacher', account: 'teacher', walks: 2 },
  { who: 'a student', account: 'student', alsoOnPhones: true },
  { who: 'a parent', account: 'parent' },
  { who: 'a parent for a child', account: 'parent', remembered: { parentSelectedStudentId: '2' } },
]

/** Classes without styles in a built program, which nothing may bear. */
const unstyled = new Set(leftOut())

/** What lies over the page. */
const layers =
  '.v-overlay--active:not(.v-tooltip), .v-navigation-drawer--temporary.v-navigation-drawer--active'
const openers = 'button:not([type=submit], [disabled]), [aria-haspopup]:not([disabled])'

/** The program's own router and stores, in the page. */
const program = `document.querySelector('#app')._vnode.appContext.config.globalProperties`

/** The types of appointment that each may create. */
const creatable: Record<string, string[]> = {
  admin: ['PRACTICE', 'PLACEHOLDER', 'THEORY', 'SPECIAL', 'OFFTIME', 'SIMULATOR'],
  teacher: ['PRACTICE', 'PLACEHOLDER', 'THEORY', 'SPECIAL', 'OFFTIME'],
  student: ['PRACTICE'],
}

/** Opens a stored appointment of each kind that the user's calendar has, and a new one of each type. */
async function openAppointments(page: Page, account: string, look: (kind: string) => Promise<void>) {
  const [request] = await Promise.all([
    page.waitForRequest(/\/calendar\?/),
    button(page, 'btn.refresh').click(),
  ])
  const day = (distance: number) => new Date(Date.now() + distance * 864e5).toISOString().slice(0, 10)
  const answer = await page.request.get(`/api/v1/calendar?from=${day(-14)}&to=${day(21)}`, {
    headers: await request.allHeaders(),
  })
  const marks = [
    'type',
    'specialType',
    'group',
    'status',
    'isSubscribed',
    'isRequested',
    'isAvailableForEvaluation',
  ]
  const kinds = new Map<string, unknown>()
  for (const row of (await answer.json()) as Record<string, unknown>[])
    kinds.set(marks.map((mark) => row[mark]).join(), row.id)

  const dialog = page.getByRole('dialog').first()
  const appointments = `${program}.$pinia._s.get('appointments')`
  async function lookAndClose(kind: string) {
    await look(kind)
    await page.evaluate(`${appointments}.closeAppointmentModal()`)
    await expect(dialog).toBeHidden()
  }
  for (const [kind, id] of kinds) {
    await follow(page, `/calendar?event_id=${String(id)}`)
    // What is blocked for the user leaves the address.
    await expect(async () =>
      expect((await dialog.isVisible()) || !page.url().includes('event_id')).toBe(true),
    ).toPass()
    if (await dialog.isVisible()) await lookAndClose(kind)
  }
  for (const type of creatable[account] ?? []) {
    const form = { id: null, type, start: `${day(5)} 12:15:00`, duration: 45, teacherId: 1 }
    await page.evaluate(`${appointments}.showAppointmentModal(${JSON.stringify(form)})`)
    await expect(dialog).toBeVisible()
    await lookAndClose(`new ${type}`)
  }
}

/** What no scrolling brings into sight, because others squeeze it or it lies beyond the window. */
function findHidden(layers: string) {
  const range = document.createRange()
  const isControl = (part: Element) => part.matches('button, input, textarea')
  const hasText = ({ childNodes }: Element) =>
    [...childNodes].some((child) => child instanceof Text && child.data.trim())

  function isHidden(part: Element) {
    range.selectNodeContents(part)
    let { top, bottom } = (isControl(part) ? part : range).getBoundingClientRect()
    const cut = (frame: { top: number; bottom: number }) => {
      const height = bottom - top
      top = Math.max(top, frame.top)
      bottom = Math.min(bottom, frame.bottom)
      return bottom - top < height * 0.7
    }
    for (let box: Element | null = part; box; box = box.parentElement) {
      const { overflowY } = getComputedStyle(box)
      const frame = box.getBoundingClientRect()
      // What scrolls shows each of its parts in its own frame.
      if (/auto|scroll/.test(overflowY)) ({ top, bottom } = frame)
      else if (overflowY !== 'visible' && cut(frame)) return true
    }
    return cut({ top: 0, bottom: innerHeight })
  }

  const layer = [...document.querySelectorAll(layers)].at(-1)
  return [...(layer?.querySelectorAll('*') ?? [])]
    .filter((part) => isControl(part) || hasText(part))
    .filter((part) => part.checkVisibility({ opacityProperty: true, visibilityProperty: true }))
    .filter((part) => !part.closest('.d-sr-only'))
    .filter(isHidden)
    .map((part) => part.ariaLabel || part.textContent || part.outerHTML)
}

/** A page or a layer on its way in has colours of its own. */
async function settled() {
  const frame = () => new Promise(requestAnimationFrame)
  await frame()
  for (let moving; (moving = document.getAnimations().filter(isEnding)).length; await frame())
    await Promise.allSettled(moving.map(({ finished }) => finished))
  function isEnding({ playState, effect }: Animation) {
    return playState === 'running' && effect?.getComputedTiming().endTime !== Infinity
  }
}

const walks = people.flatMap(({ walks = 1, ...person }) =>
  Array.from({ length: walks }, (_, walk) => ({ ...person, walks, walk })),
)

for (const { who, account, remembered = {}, alsoOnPhones, walks: count, walk } of walks)
  test(`${who} meets nothing that a screen reader can't say, ${walk + 1} of ${count}`, async ({
    page,
    faults,
  }) => {
    test.skip(isPhone(page) && !alsoOnPhones)
    await page.emulateMedia({ reducedMotion: 'reduce' })
    await page.setViewportSize(isPhone(page) ? { width: 360, height: 640 } : { width: 1366, height: 650 })
    await page.addInitScript((items) => void Object.assign(localStorage, items), remembered)
    if (account) await signIn(page, account)
    else await page.goto('/login')
    await expect(page.locator('h1, h2, input').first()).toBeVisible()
    await page.evaluate(axe)

    /** Each fault once, with the first place that had it. */
    const found = new Map<string, string>()
    async function check(place: string, part: string) {
      await page.evaluate(settled)
      const audit = async () => {
        const { violations } = await page.evaluate(
          (part) =>
            (window as unknown as { axe: typeof import('axe-core') }).axe.run(
              document.querySelector(part) ?? document,
              { resultTypes: ['violations'] },
            ) as Promise<AxeResults>,
          part,
        )
        return violations.filter(({ impact }) => impact === 'serious' || impact === 'critical')
      }
      // What was only waiting for its data is another one at a later look.
      let violations = await audit()
      for (let looks = 0; violations.length && looks < 4; looks++) {
        await page.waitForTimeout(500)
        violations = await audit()
      }
      for (const { id, nodes } of violations)
        for (const { target, any, all } of nodes) {
          const fault = `${id}, ${target.join(' ')}, ${[...any, ...all][0]?.message ?? ''}`
          if (!found.has(fault)) found.set(fault, place)
        }
      const classes = await page.evaluate(() =>
        Array.from(document.querySelectorAll('[class]'), ({ classList }) => [...classList]).flat(),
      )
      for (const name of classes)
        if (unstyled.has(name)) found.set(`the build has no styles for ${name}`, place)
      if (part !== layers) return
      for (const text of await page.evaluate(findHidden, layers))
        if (!found.has(`out of reach, ${text}`)) found.set(`out of reach, ${text}`, place)
    }

    /** Presses the buttons that nobody has pressed yet, and looks at what each one opens. */
    const pressed = new Set<string>()
    async function openAll(path: string, area: string) {
      const buttons = page.locator(area).locator(openers)
      for (let index = 0; index < (await buttons.count()); index++) {
        const button = buttons.nth(index)
        // A page that was still loading may have fewer of them now. Of rows that are alike the first one stands for all.
        const name = await button
          .evaluate(
            (one) => {
              const row = one.closest('tr, li, [role=row], .item, .table-row')
              if (row && row.previousElementSibling?.className === row.className) return undefined
              return one.ariaLabel || one.textContent?.trim() || one.className
            },
            null,
            { timeout: 1000 },
          )
          .catch(() => undefined)
        if (!name || pressed.has(name)) continue
        pressed.add(name)
        // What the one before has opened late lies over it, and is met now.
        await button.click({ timeout: 500 }).catch(() => {})
        const layer = page.locator(layers).last()
        if (
          await layer.waitFor({ timeout: 150 }).then(
            () => true,
            () => false,
          )
        ) {
          await check(`${path} › ${name}`, layers)
          for (let times = 0; times < 3 && (await layer.isVisible()); times++) {
            await page.keyboard.press('Escape')
            await layer.waitFor({ state: 'hidden', timeout: 300 }).catch(() => {})
          }
        }
        if (new URL(page.url()).pathname !== path) await follow(page, path)
      }
    }

    const routes = (await page.evaluate(`${program}.$router.getRoutes().map(({ path }) => path)`)) as string[]
    const paths = routes.map((path) =>
      path
        .replace(/:unknown.*/, 'nowhere')
        .replace(':recyclable', 'events')
        .replace(/:\w+(\(.*?\))?/g, '1'),
    )
    let checked = 0
    for (const path of [...new Set(paths)].filter((_, index) => index % count === walk)) {
      if (/login-as|callback/.test(path)) continue // these only pass on
      await follow(page, path)
      if (new URL(page.url()).pathname !== path) continue // not for this person
      await expect(page.locator('main')).toHaveText(/\S/)
      await check(path, checked++ ? 'main' : 'body') // the frame is the same around all
      await openAll(path, 'main')
      if (path === '/calendar')
        await openAppointments(page, account!, (kind) => check(`${path} › ${kind}`, layers))
    }
    if (account && walk === 0) await openAll(new URL(page.url()).pathname, 'header')
    faults.splice(0) // a walk through all pages is refused much; whether that is told well is for other stories
    expect([...found].map(([fault, place]) => `${place}: ${fault}`)).toEqual([])
  })
