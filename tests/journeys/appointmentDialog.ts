import type { APIRequestContext, Page } from '@playwright/test'
import { button, dialog, expect, question, tokenOf } from './support'

/** A week in which only those appointments lie that a story books. */
export const tuesday = '2030-03-05'

interface Sent {
  id: number
  code?: number
}

/** What somebody does on another device: the service, as that user's program talks to it. */
export function as(request: APIRequestContext, username: string) {
  let token: Promise<string> | undefined
  return async (method: string, path: string, data?: object) => {
    token ??= tokenOf(request, username)
    const headers = { authorization: `Bearer ${await token}` }
    const answer = await request.fetch(`/api/v1${path}`, { method, data, headers })
    expect(answer.ok(), await answer.text()).toBe(true)
    const record = (await answer.json()) as (Sent & { items?: [Sent] }) | null
    return record?.items?.[0] ?? record!
  }
}

/** A lesson of the first instructor with one of his students. */
export const lesson = {
  start: `${tuesday} 10:00:00`,
  duration: 90,
  teacherId: 1,
  studentsIds: [5],
  licenseId: 1,
  lessonTypeId: 1,
}

/** The office books it, or one that differs in some fields. */
export const book = (request: APIRequestContext, fields: object = {}) =>
  as(request, 'admin')('POST', '/appointments/practices', { ...lesson, ...fields })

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
