/*
 * Checks which language a person gets to read when texts are missing, when the school does not
 * offer the user's language, and when a translation is incomplete. The pages are searched for raw
 * text keys, which would show wherever no wording was found. `words` gathers the text,
 * `expectNoKeys` judges it, and both read once without waiting, so a page must have settled
 * before.
 */
import type { Page } from '@playwright/test'
import { expect, fillSignIn, isPhone, test } from './support'

/** What a person reads and what a screen reader says. */
const words = (page: Page) =>
  page.evaluate(() => {
    // An element has some of these attributes at most times without the others; a missing one
    // becomes an empty string.
    const said = [...document.querySelectorAll('[aria-label], [placeholder], [title], [alt]')].flatMap(
      (element) =>
        ['aria-label', 'placeholder', 'title', 'alt'].map((name) => element.getAttribute(name) ?? ''),
    )
    return [document.title, document.body.innerText, ...said].join('\n')
  })

/**
 * Finds leftovers such as "btn.save": a known group, a dot and at least two more characters.
 */
const keys =
  /\b(alert|btn|event_type|form|label|lesson_type|list|menu|messages|notifications|route|settings|validation)\.[a-z][\w.-]+/gi
/**
 * `match` gives null when nothing is found, hence the empty list. The address tells which page
 * failed.
 */
const expectNoKeys = async (page: Page) =>
  expect((await words(page)).match(keys) ?? [], page.url()).toEqual([])

const signInEnglish = async (page: Page, username: string) => {
  await page.goto('/login')
  await page.getByLabel('Email or Username').fill(username)
  await page.getByLabel('Password', { exact: true }).fill('fahrschule')
  await page.getByRole('button', { name: 'Sign in' }).click()
  await page.waitForURL((url) => !url.pathname.startsWith('/login'))
}

for (const who of ['admin', 'teacher', 'student', 'parent'])
  test(`without texts from the service, the ${who} reads English on every page`, async ({ page, school }) => {
    await school.fail({ path: '/locales', body: {}, status: 200, times: 99 })
    await page.goto('/login')
    await expect(page.getByRole('button', { name: 'Sign in' })).toBeVisible()
    await expectNoKeys(page)

    await signInEnglish(page, who)
    const menu = page.locator('.v-navigation-drawer')
    if (isPhone(page)) await page.getByRole('button', { name: 'Menu', exact: true }).click()
    await expect(menu.getByRole('link').first()).toBeInViewport()
    // `all` does not wait, which is why a link of the menu is awaited first.
    for (const group of await menu.locator('.v-list-group__header').all()) await group.click()
    await expectNoKeys(page)

    const links = await menu
      .getByRole('link')
      .evaluateAll((all) => all.map((link) => link.getAttribute('href')))
    for (const path of new Set(links)) {
      // Without a pointer, because opening one group of the menu closes another.
      await menu.locator(`a[href="${path}"]`).dispatchEvent('click')
      await expect(page).toHaveURL(path!)
      // Placeholders must be gone, or the check would read a page without its texts.
      await expect(page.locator('.bone, .v-skeleton-loader')).toHaveCount(0)
      await expectNoKeys(page)
    }
  })

test('a language that the school does not offer is left', async ({ page, school }) => {
  await school.start({ school: { enabledLocales: null }, users: { admin: { language: 'en' } } })
  await page.goto('/login')
  await fillSignIn(page, 'admin')
  // The change of language must also be sent to the service, not just be shown.
  await expect.poll(() => school.requests('PATCH /user/language')).toHaveLength(1)
  await expect(page.locator('html')).toHaveAttribute('lang', 'de')
})

test("the language of the user's record applies and stays, and what it lacks is English", async ({
  page,
  school,
}) => {
  await school.change({ users: { admin: { language: 'ro' } } })
  const body = { ro: { route: { dashboard: 'Panou principal', menu: 'Meniu' } } }
  await school.fail({ path: '/locales', body, status: 200, times: 99 })
  await signInEnglish(page, 'admin')
  for (const step of ['signed in', 'reloaded']) {
    await expect(page.getByRole('banner'), step).toContainText('Panou principal')
    if (isPhone(page)) await page.getByRole('button', { name: 'Meniu', exact: true }).click()
    // One translated and one English entry side by side. The `s` flag lets the dot cross line
    // breaks.
    await expect(page.locator('.v-navigation-drawer'), step).toContainText(/Panou principal.*Instructors/s)
    await page.reload()
  }
})
