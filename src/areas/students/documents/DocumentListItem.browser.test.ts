/*
 * Tests one entry in the list of a student's documents, in a browser and with a student signed in.
 * It covers when a file counts as read, which addresses become links, and whether the buttons fit
 * on a narrow screen.
 */
import { expect, test } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import type { StudentDocumentRecord } from '@/services/StudentsApi'
import type { UserRecord } from '@/services/UserApi'
import { useAuthStore } from '@/stores/auth'
import DocumentListItem from './DocumentListItem.vue'

test('an uploaded file that waits for a signature counts as read once its address was opened', async () => {
  useAuthStore().authUser = { id: 1, type: 'student' } as UserRecord
  // Stops the link from really opening its address. `once` removes the listener after that click,
  // so later ones work as usual.
  document.addEventListener('click', (event) => event.preventDefault(), { once: true })
  const file = { id: 7, fileName: 'Hausordnung', file: 'https://example.com/7.pdf' }
  // Signing is still due and the record says unread, so only the click on the link can change
  // that.
  const waiting = { ...file, requiresStudentSignature: true, isPreviewed: false } as StudentDocumentRecord
  const item = await render(DocumentListItem, { props: { document: waiting } })
  const link = page.getByRole('link', { name: /Hausordnung/ })
  await expect.element(link).toHaveAttribute('target', '_blank')
  await link.click()
  // The next answer knows nothing of it.
  await item.rerender({ document: { ...waiting } })
  // The new props still say `isPreviewed: false`, yet the signing dialog opens: the entry itself
  // remembers the click.
  await page.getByRole('button', { name: 'Sign: Hausordnung' }).click()
  await expect.element(page.getByRole('dialog', { name: 'Sign' })).toBeVisible()

  // What runs a script is no address.
  await item.rerender({ document: { ...waiting, file: 'javascript:alert(1)' } })
  await expect.element(link).not.toBeInTheDocument()
})

test('a long name leaves room for the buttons', async () => {
  await page.viewport(360, 640)
  useAuthStore().authUser = { id: 1, type: 'student' } as UserRecord
  const fileName = 'Scan_2026_12_23_Ausbildungsvertrag_mit_allen_Anlagen_final.pdf'
  const document = { id: 7, fileName, requiresStudentSignature: true } as StudentDocumentRecord
  await render(DocumentListItem, { props: { document } })
  // The right edge of the button must lie within the 360 pixels of the viewport, however long the
  // name is.
  const { right } = page.getByRole('button', { name: 'Sign: ' }).element().getBoundingClientRect()
  expect(right).toBeLessThanOrEqual(360)
})
