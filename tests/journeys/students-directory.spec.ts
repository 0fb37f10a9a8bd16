import type { Page } from '@playwright/test'
import { fillIn } from './studentForm'
import { answer, button, de, expect, field, follow, save, test } from './support'
import { countInTree, inTree, openDirectory, openStudents, reloadQuietly } from './studentsDirectory'

test.skip(({ isMobile }) => isMobile, 'Small screens have the paged list')

const search = (page: Page) => page.getByRole('textbox', { name: de('label.search_term') }).first()

test('tabs, grouping and search of a large school are there again after a visit elsewhere', async ({
  page,
  school,
}) => {
  await school.start({ size: 'large' })
  await openDirectory(page)
  expect(await countInTree(page)).toBeGreaterThan(1000)
  // How many rows beyond those in sight are drawn, the scrolling decides.
  const shown = async () => (await inTree(page, /./).allTextContents()).slice(0, 15)
  const everybody = await shown()
  await inTree(page, /./).first().click()
  for (let index = 1; index <= 5; index++) await inTree(page, /./).nth(index).click()
  const tabs = page.getByRole('button', { name: new RegExp(`^${de('close')}: `) })
  await expect(tabs).toHaveCount(5)
  await inTree(page, /./).first().click()

  await search(page).fill('Mila')
  await expect.poll(shown).not.toEqual(everybody)
  const found = await shown()
  await page
    .getByRole('link', { name: de('route.calendar'), exact: true })
    .first()
    .click()
  await openStudents(page)
  await expect(tabs).toHaveCount(5)
  await expect(search(page)).toHaveValue('Mila')
  expect(await shown()).toEqual(found)
  await search(page).fill('')
  await expect.poll(shown).toEqual(everybody)

  // Closing its chip clears the search too, and the same text can be sought again.
  await search(page).fill('Mila')
  await expect.poll(shown).toEqual(found)
  await page.getByRole('button', { name: 'Startseite' }).click()
  await page.getByRole('button', { name: `${de('btn.remove')}: Mila` }).click()
  await expect.poll(shown).toEqual(everybody)
  await search(page).fill('Mila')
  await expect.poll(shown).toEqual(found)
})

test('a followed link shows what it asks for and nothing else; Back finds the filters as they were left', async ({
  page,
}) => {
  await openDirectory(page)
  const chips = page.getByRole('button', { name: new RegExp(`^${de('btn.remove')}: `) })
  const all = await countInTree(page)
  const [active, poor] = [de('label.active'), de('studentsDirectory.filters.noBalance')]

  await follow(page, '/students?filters=activityStatus(active);noBalance;__proto__(1);')
  await expect(chips).toHaveCount(2)
  await expect(page.getByText(poor, { exact: true })).toBeVisible()
  await expect.poll(() => countInTree(page)).toBeLessThan(all)
  await follow(page, '/students?filters=activityStatus(active);teachers(2);')
  await expect(chips).toHaveCount(2)
  await expect(page.getByText('Aylin Schulz', { exact: true }).last()).toBeVisible()
  await expect.poll(() => inTree(page, /./).count()).toBe(1)

  await page.getByRole('button', { name: `${de('btn.remove')}: ${active}` }).click()
  await expect(chips).toHaveCount(1)
  await page
    .getByRole('link', { name: de('route.calendar'), exact: true })
    .first()
    .click()
  await expect(chips).toHaveCount(0)
  await page.goBack()
  await expect(chips).toHaveCount(1)
  await expect.poll(() => inTree(page, /./).count()).toBe(1)
})

test('a new student’s file opens at once, and the tree is updated quietly', async ({ page, school }) => {
  await openDirectory(page)
  const before = await countInTree(page)
  await button(page, 'btn.new_student').click()
  await field(page, 'form.email').fill('nora.neu@example.com')
  await fillIn(page)
  await reloadQuietly(page, school, () => save(page))
  await expect(page.getByRole('heading', { name: 'Nora Neu' })).toBeVisible()
  await expect(page.getByRole('button', { name: `${de('close')}: Neu Nora` })).toBeVisible()
  await expect.poll(() => countInTree(page)).toBe(before + 1)
})

test('who prefers the older list gets it, and so does a small window once nothing typed is lost', async ({
  page,
}) => {
  await openDirectory(page)
  const choose = async (key: string) => {
    await button(page, 'label.default_students_overview').click()
    await page.getByRole('radio', { name: de(key) }).click()
    await button(page, 'btn.apply').click()
  }
  const list = page.locator('.item').first()
  await choose('label.prefer_old_students_overview')
  await answer(page, 'label.switch_to')
  await expect(list).toBeVisible()
  await choose('label.prefer_new_students_overview')
  await expect(inTree(page, /./).first()).toBeVisible()

  await button(page, 'btn.new_student').click()
  await field(page, 'form.first_name').fill('Nora')
  await page.setViewportSize({ width: 1100, height: 800 })
  await field(page, 'form.first_name').press('Escape')
  await answer(page, 'btn.leave')
  await expect(list).toBeVisible()
  await page.setViewportSize({ width: 1440, height: 900 })
  await expect(inTree(page, /./).first()).toBeVisible()
})
