import type { Page } from '@playwright/test'
import { de, expect, signIn, type School } from './support'

/** An administrator on a large screen, who has seen the introduction before. */
export async function openDirectory(page: Page) {
  await page.addInitScript(() => localStorage.setItem('openStudentsDirectoryTutorial', 'false'))
  await signIn(page, 'admin')
  await openStudents(page)
}

export async function openStudents(page: Page) {
  await page
    .getByRole('link', { name: de('route.students'), exact: true })
    .first()
    .click()
  await expect(inTree(page, /./).first()).toBeVisible()
}

/** The students that the tree counts. */
export async function countInTree(page: Page) {
  const counts = await page.locator('.tree .count').allTextContents()
  return counts.reduce((sum, text) => sum + Number(text), 0)
}

/** Groups with their counts, and students. */
export const inTree = (page: Page, name: string | RegExp) =>
  page.locator('.tree').getByRole('button', { name, exact: true })

/** Does what makes the tree load anew, and sees that no bar tells of it while the answer is on its way. */
export async function reloadQuietly(page: Page, school: School, work: () => Promise<void>) {
  const loading = page.getByText(de('loading'), { exact: true })
  await expect(loading).toHaveCount(0)
  await school.fail({ path: '/students-directory/students', mode: 'late', delay: 1000 })
  const asked = page.waitForRequest(/students-directory\/students\?/)
  await work()
  await asked
  // One look: an expectation that tries again would wait until the bar is gone.
  expect(await loading.count()).toBe(0)
}
