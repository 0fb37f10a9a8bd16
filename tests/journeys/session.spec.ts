import { gzipSync } from 'node:zlib'
import { de, expect, fillSignIn, holdNews, isPhone, signIn, test } from './support'

test('a user signs in, in German first and then in the own language', async ({ page, school }) => {
  await school.start({ users: { admin: { language: 'en' } } })
  // Whoever connects late has missed news, and asks for everything once more.
  await holdNews(page, 'connection_established')
  await page.goto('/calendar')
  await expect(page).toHaveURL('/login')
  await expect(page).toHaveTitle(`${de('route.signIn')} - quorvia`)

  await fillSignIn(page, 'adm')
  await expect(
    page.getByText(de('validation.rules.min', { _field_: de('validation.fields.username'), length: 4 })),
  ).toBeVisible()
  expect(await school.requests('POST /login')).toEqual([])

  await fillSignIn(page, 'admin', 'falsch')
  await expect(page.getByText('Benutzername oder Passwort ist falsch.')).toBeVisible()

  await school.forgetRequests()
  await fillSignIn(page, 'admin')
  await expect(page).toHaveURL('/dashboard')
  await expect(page).toHaveTitle('Dashboard - quorvia')
  await expect(page.getByRole('heading', { name: 'Dashboard' }).first()).toBeVisible()

  const bar = isPhone(page) ? page.locator('.v-bottom-navigation') : page.getByRole('navigation')
  await bar.getByRole('link', { name: 'Students' }).first().click()
  await expect(page).toHaveURL('/students')
  const paths = (await school.requests()).map(({ method, path }) => `${method} ${path}`)
  const countOf = (one: string) => paths.filter((path) => path === one).length
  // The start page has lists of its own to ask for.
  expect(['GET /school', 'GET /school/data'].map(countOf)).toEqual([1, 2])
  // The user once more with the frame.
  expect(countOf('GET /user')).toBeLessThan(3)
})

test('Back after signing in leads on to where one was before', async ({ page }) => {
  await page.goto('/favicon.svg')
  await page.goto('/login')
  await fillSignIn(page, 'admin')
  await expect(page).toHaveURL('/dashboard')
  // The sign-in page sends back who is signed in, but only once.
  await page.goBack()
  await expect(page).toHaveURL('/dashboard')
  await page.goBack()
  await expect(page).toHaveURL('/favicon.svg')
})

test('a session that the service has ended counts down to the sign-in page', async ({
  page,
  school,
  faults,
}) => {
  // Something else that fails meanwhile must not hide what is about to happen.
  await school.fail({ path: '/patch-notes', status: 500, delay: 2000, body: { message: 'Kaputt.' } })
  await signIn(page, 'admin')
  await school.fail({ path: '/notifications/mark-as-read', status: 401 })
  await page.getByRole('button', { name: de('notifications.title') }).click()
  await page.getByRole('button', { name: de('notifications.markAllAsRead') }).click()
  const dialog = page.getByRole('dialog', { name: de('session_expired') })
  await expect(dialog).toContainText('5 Sekunden')
  await expect(page.getByText('Kaputt.')).toBeVisible()
  faults.splice(0)
  await expect(dialog).toContainText('3 Sekunden')
  await expect(page).toHaveURL('/login')
  expect(await page.evaluate(() => Object.keys(localStorage))).toEqual(['locale'])

  await school.start({ school: { name: 'Fahrschule Zwei', subscriptionPlan: null } })
  await signIn(page, 'admin')
  await expect(page.getByRole('button', { name: '42' })).toHaveCount(0)

  // Who signs out doesn't read of requests that are refused before that is answered.
  await school.fail({ path: '/logout', mode: 'late', delay: 3000 })
  await school.fail({ path: '/notifications/mark-as-read', status: 401 })
  await page.getByRole('banner').getByRole('button').last().click()
  await page.getByText(de('menu.logout')).click()
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: de('notifications.title') }).click()
  const refused = page.waitForResponse(/mark-as-read/)
  await page.getByRole('button', { name: de('notifications.markAllAsRead') }).click()
  await (await refused).finished()
  await expect(dialog.or(page.getByLabel(de('validation.fields.username')))).toBeVisible()
  expect(await dialog.count()).toBe(0)
})

test('the old window follows when somebody else signs in in another one', async ({ page, context }) => {
  await signIn(page, 'admin')
  const other = await context.newPage()
  await other.goto('/dashboard')
  await other.getByRole('banner').waitFor()
  await other.evaluate(() => localStorage.clear())
  await expect(page).toHaveURL('/login')

  await signIn(other, 'student')
  await page.goto('/dashboard')
  await expect(page.getByRole('heading', { name: 'Fahrschule' }).first()).toBeVisible()
})

test('a late sign-in does not pull the user away from where they have gone', async ({ page, school }) => {
  await page.goto('/login')
  await school.fail({ path: '/login', mode: 'late', delay: 1000 })
  await fillSignIn(page, 'admin')
  const givenUp = page.waitForEvent('requestfailed')
  await page.getByRole('link', { name: de('label.forgot_password') }).click()
  expect((await givenUp).url()).toContain('/api/v1/login')
  await expect(page).toHaveURL('/forgot-password')
})

test('a link that hands over a session replaces an expired one, and leaves no trace', async ({
  page,
  school,
  faults,
}) => {
  await page.clock.install()
  await page.goto('/login')
  const answer = await page.request.post('/api/v1/login', {
    data: { username: 'teacher', password: 'fahrschule' },
  })
  const { access_token: token } = (await answer.json()) as { access_token: string }
  await page.evaluate(() => localStorage.setItem('accessToken', 'expired'))

  const addresses: string[] = []
  page.on('request', (request) => request.url().endsWith('/user') && addresses.push(page.url()))
  await page.goto(`/login-as?accessToken=${token}&redirectTo=calendar`)
  await expect(page).toHaveURL('/calendar')
  // The old token was refused on the way out; its dialog would end the new session after six seconds.
  await page.clock.runFor(7000)
  await expect(page).toHaveURL('/calendar')
  expect(await page.evaluate(() => localStorage.getItem('accessToken'))).toBe(token)
  await page.goBack()
  expect(page.url()).not.toContain(token)
  await expect.poll(async () => (await school.requests('GET /user')).at(-1)?.status).toBe(200)
  // Whoever is told of the user, as a recorder is, finds no token in the address.
  expect(addresses[0]).toMatch(/login-as$/)

  // Opened once more, it doesn't end the session that it has begun.
  await page.goto(`/login-as?accessToken=${token}&redirectTo=students`)
  await expect(page).toHaveURL('/students')
  faults.splice(0)
})

test('a sign-in whose first requests are refused does not end in endless loading', async ({
  page,
  school,
}) => {
  await page.goto('/login')
  await school.fail({ path: '/user', status: 500 })
  await fillSignIn(page, 'admin')
  await expect(page).toHaveURL('/dashboard')

  await page.evaluate(() => localStorage.clear())
  await page.goto('/login')
  await school.fail({ path: '/user', status: 401, times: 2 })
  await fillSignIn(page, 'admin')
  await page
    .getByRole('dialog', { name: de('session_expired') })
    .getByRole('button')
    .click()
  await fillSignIn(page, 'admin')
  await expect(page).toHaveURL('/dashboard')

  // The only child of a parent is chosen at once; when it is closed to the parent, so are the questions.
  await page.evaluate(() => localStorage.clear())
  await page.goto('/login')
  await school.start({ users: { parent: { onlyChildId: 2 } } })
  await school.fail({ path: '/students/2', status: 412 })
  await fillSignIn(page, 'parent')
  await expect(page).toHaveURL('/children-accounts')
})

test('a start without network keeps the session', async ({ page, school, faults }) => {
  await signIn(page, 'student')
  // The browser itself tries a broken connection again.
  await school.fail({ path: '/user', mode: 'drop', times: 99 })
  const told = page.waitForEvent('dialog')
  const reloaded = page.reload().catch(() => undefined)
  const dialog = await told
  expect(dialog.message()).toBe(de('messages.no_internet_connection'))
  await school.mend()
  await dialog.accept()
  await reloaded
  await expect(page.getByRole('banner')).toBeVisible()
  await expect(page).toHaveURL('/dashboard')
  faults.splice(0)
})

test('who is refused reads why, and can sign out', async ({ page, school, faults }) => {
  await signIn(page, 'student')
  await page.waitForLoadState('networkidle')
  // The page that is left may ask once more.
  await school.fail({ path: '/user', status: 403, times: 2, body: { message: 'Ihr Konto wurde gesperrt.' } })
  const asked = page.waitForEvent('dialog')
  const reloaded = page.reload()
  const dialog = await asked
  expect(dialog.message()).toContain('Ihr Konto wurde gesperrt.')
  await dialog.accept()
  await reloaded
  await expect(page).toHaveURL('/login')
  expect(await page.evaluate(() => localStorage.getItem('accessToken'))).toBeNull()
  faults.splice(0)
})

test('the sign-in page starts with little', async ({ page }) => {
  const sizes: Record<string, number> = { script: 0, stylesheet: 0, font: 0 }
  page.on('requestfinished', async (request) => {
    const kind = request.resourceType()
    if (!(kind in sizes)) return
    const content = await (await request.response())!.body()
    sizes[kind]! += kind === 'font' ? content.length : gzipSync(content).length
  })
  await page.goto('/login', { waitUntil: 'networkidle' })
  await expect.poll(() => Math.min(...Object.values(sizes))).toBeGreaterThan(0)
  // What is still being weighed belongs to it.
  await page.removeAllListeners('requestfinished', { behavior: 'wait' })
  // Of them 48 kB say in this build what is wrong, and 32 kB are English texts, for which nobody waits.
  expect(sizes.script).toBeLessThan(270_000)
  expect(sizes.stylesheet).toBeLessThan(29_000)
  expect(sizes.font).toBeLessThan(40_000)
})

test('what was typed when the session ends can still be read, here or in another window', async ({
  page,
  context,
  faults,
}) => {
  await signIn(page, 'student', '/personal-settings/profile')
  const birthPlace = page.getByRole('textbox', { name: de('form.place_of_birth'), exact: true })
  await birthPlace.fill('Neustadt an der Weinstraße')
  const other = await context.newPage()
  await other.goto('/login')
  await other.evaluate(() => localStorage.clear())
  await other.close()
  const notice = page.getByRole('alert').filter({ hasText: de('messages.typed_text_can_be_copied') })
  await expect(notice).toBeVisible()
  await expect(birthPlace).toHaveValue('Neustadt an der Weinstraße')
  await notice.getByRole('button').click()
  await expect(page).toHaveURL('/login')
  faults.splice(0)
})
