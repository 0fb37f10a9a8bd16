/*
 * Downloads last month's attendance lists, first a single one and then all in a zip archive, and
 * checks names and contents of the files.
 */
import { readFile } from 'node:fs/promises'
import { unzipSync } from 'fflate'
import { button, chooseLastMonth, de, expect, signIn, test } from './support'

const isPdf = (content: Uint8Array) => Buffer.from(content).subarray(0, 5).toString() === '%PDF-'

test('attendance lists come one by one as documents, and a whole month in one archive', async ({ page }) => {
  await signIn(page, 'admin', '/theory/attendance')
  await chooseLastMonth(page)
  await button(page, 'btn.filter_results').click()

  const lists = page.getByRole('button', { name: new RegExp(`^${de('btn.download')}: `) })
  // Waiting starts together with the click, so a quick download can't be missed.
  const [one] = await Promise.all([page.waitForEvent('download'), lists.first().click()])
  expect(one.suggestedFilename()).toMatch(/^Anwesenheitsliste .+ \d\d\.\d\d\.\d{4} \d\d_\d\d \d\d_\d\d\.pdf$/)
  expect(isPdf(await readFile(await one.path()))).toBe(true)

  await page.getByRole('checkbox', { name: de('label.all') }).click()
  const [archive] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('button', { name: de('btn.export') }).click(),
  ])
  // Another file name makes `exec` return null and fails the test here. Otherwise the number in
  // the name must equal the PDFs inside.
  const [, count] = /^Anwesenheitsliste_(\d+)\.zip$/.exec(archive.suggestedFilename())!
  expect(Number(count)).toBeGreaterThanOrEqual(30)
  const files = Object.values(unzipSync(await readFile(await archive.path())))
  expect(files.filter(isPdf)).toHaveLength(Number(count))
})
