import { expect, fillSignIn, isPhone, test } from './support'

const dottedKey = /\b[a-z_]+(\.[a-zA-Z_-]+)+\b/

test('without texts from the service everything reads English', async ({ page, school }) => {
  await school.fail({ path: '/locales', body: {}, status: 200, times: 9 })
  await page.goto('/login')
  await expect(page.getByRole('button', { name: 'Sign in' })).toBeVisible()
  await expect(page.locator('body')).not.toContainText(dottedKey, { useInnerText: true })

  await page.getByLabel('Email or Username').fill('admin')
  await page.getByLabel('Password', { exact: true }).fill('fahrschule')
  await page.getByRole('button', { name: 'Sign in' }).click()
  await expect(page.getByRole('banner')).toContainText('Dashboard')
  if (isPhone(page)) await page.getByRole('button', { name: 'Menu' }).click()
  await expect(page.getByRole('navigation').first()).toContainText('Instructors')
  await expect(page.locator('body')).not.toContainText(dottedKey, { useInnerText: true })
})

test("the language of the user's record applies, and what it lacks is English", async ({ page, school }) => {
  await school.change({ users: { admin: { language: 'ro' } } })
  await page.goto('/login')
  await fillSignIn(page, 'admin')
  for (const step of ['signed in', 'reloaded']) {
    await expect(page.getByRole('banner'), step).toContainText('Panou principal')
    await page.reload()
  }
})
