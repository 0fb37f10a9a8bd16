import type { APIRequestContext, Page } from '@playwright/test'
import { button, de, expect, question } from './support'

/** A week in which only those appointments lie that a story books. */
export const tuesday = '2030-03-05'

interface Sent {
  id: number
  code?: number
}

/** What somebody does on another device: the service, as that user's program talks to it. */
export async function as(request: APIRequestContext, username: string) {
  const session = await request.post('/api/v1/login', { data: { username, password: 'fahrschule' } })
  const { access_token } = (await session.json()) as { access_token: string }
  return async (method: string, path: string, data?: object) => {
    const headers = { authorization: `Bearer ${access_token}` }
    const answer = await request.fetch(`/api/v1${path}`, { method, data, headers })
    expect(answer.ok(), await answer.text()).toBe(true)
    const record = (await answer.json()) as (Sent & { items?: [Sent] }) | null
    return record?.items?.[0] ?? record!
  }
}

export const dialog = (page: Page) => page.getByRole('dialog').first()
export const action = (page: Page, key: string) =>
  dialog(page).getByRole('button', { name: de(key), exact: true })
export const field = (page: Page, key: string) => dialog(page).getByLabel(de(key), { exact: true })

/** Opens the calendar at a day, as the device remembers it. */
export async function showDay(page: Page, day = tuesday) {
  await page.evaluate((day) => {
    localStorage.setItem('calendarActiveDate', day)
    localStorage.setItem('activeTeachers', '[1,2,3]')
  }, day)
  await page.goto('/calendar')
  await expect(button(page, 'btn.refresh')).toBeEnabled()
}

export async function openStored(page: Page, id: number) {
  await page.goto(`/calendar?event_id=${id}`)
  await expect(dialog(page)).toBeVisible()
}

/** Says yes to every question. */
export const accept = (page: Page) =>
  void page.addLocatorHandler(question(page), (asked) => asked.getByRole('button').last().click())
