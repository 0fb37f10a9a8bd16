import type { Page } from '@playwright/test'
import { de, expect, signIn } from './support'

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

/** Groups with their counts, and students. */
export const inTree = (page: Page, name: string | RegExp) =>
  page.locator('.tree').getByRole('button', { name, exact: true })
