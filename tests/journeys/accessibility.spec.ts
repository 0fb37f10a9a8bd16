import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { AxeResults } from 'axe-core'
import { leftOut } from '../../scripts/slim'
import { expect, follow, isPhone, signIn, test } from './support'

/**
 * Walks as each kind of user through all pages that the router knows, opens what its buttons open, and lets axe look at
 * it. A new page is met by itself. A fault reads: page › what was opened: rule, place, what to do.
 */
const axe = readFileSync(createRequire(import.meta.url).resolve('axe-core/axe.min.js'), 'utf8')

const people: {
  who: string
  account?: string
  remembered?: Record<string, string>
  /** Who has many pages walks them in several walks. */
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

/** The program's own router, in the page. */
const router = `document.querySelector('#app')._vnode.appContext.config.globalProperties.$router`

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
    test.setTimeout(240_000)
    await page.emulateMedia({ reducedMotion: 'reduce' })
    await page.addInitScript((items) => void Object.assign(localStorage, items), remembered)
    if (account) await signIn(page, account)
    else await page.goto('/login')
    await page.evaluate(axe)

    /** Each fault once, with the first place that had it. */
    const found = new Map<string, string>()
    async function check(place: string, part: string) {
      await page.evaluate(settled)
      const { violations } = await page.evaluate(
        (part) =>
          (window as unknown as { axe: typeof import('axe-core') }).axe.run(
            document.querySelector(part) ?? document,
            {
              resultTypes: ['violations'],
            },
          ) as Promise<AxeResults>,
        part,
      )
      for (const { id, impact, nodes } of violations)
        if (impact === 'serious' || impact === 'critical')
          for (const { target, any, all } of nodes) {
            const fault = `${id}, ${target.join(' ')}, ${[...any, ...all][0]?.message ?? ''}`
            if (!found.has(fault)) found.set(fault, place)
          }
      const classes = await page.evaluate(() =>
        Array.from(document.querySelectorAll('[class]'), ({ classList }) => [...classList]).flat(),
      )
      for (const name of classes)
        if (unstyled.has(name)) found.set(`the build has no styles for ${name}`, place)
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
        if (
          !(await button.click({ timeout: 500 }).then(
            () => true,
            () => false,
          ))
        )
          continue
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

    const routes = (await page.evaluate(`${router}.getRoutes().map(({ path }) => path)`)) as string[]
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
    }
    if (account && walk === 0) await openAll(new URL(page.url()).pathname, 'header')
    faults.splice(0) // a walk through all pages is refused much; whether that is told well is for other stories
    expect([...found].map(([fault, place]) => `${place}: ${fault}`)).toEqual([])
  })
