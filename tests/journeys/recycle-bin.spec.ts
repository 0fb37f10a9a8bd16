import { as, book, tuesday } from './appointmentDialog'
import { button, de, expect, isPhone, openDrawer, signIn, test } from './support'

test('what was deleted is counted, found and restored', async ({ page, school }) => {
  await school.start({ isCalendarEmpty: true })
  const admin = as(page.request, 'admin')
  const { id } = await book(page.request)
  await admin('DELETE', `/appointments/practices/${id}`)
  const other = await book(page.request, { start: `${tuesday} 11:00:00` })
  await admin('DELETE', '/students/6')
  await admin('DELETE', '/vehicles/1')

  async function expectCounts(...counts: number[]) {
    const titles = ['students', 'events', 'label.vehicles']
    for (const [index, count] of counts.entries())
      await expect(
        page.getByText(de('count_of_deleted', { count, entityName: de(titles[index]!) })),
      ).toBeVisible()
  }
  /** Filters leave one row, which leads to the page of its record. */
  async function open(title: string, label: string, sought: string) {
    await page.getByRole('link', { name: `${de(title)}: ${de('btn.open')}` }).click()
    if (isPhone(page)) await button(page, 'label.filters').click()
    await page.getByLabel(label, { exact: true }).fill(sought)
    await button(page, 'btn.filter_results').click()
    await expect(page.getByText(`1 - 1 ${de('label.of')} 1`)).toBeVisible()
    await page.locator('.item').click()
    await button(page, 'btn.unarchive').click()
  }
  async function openBin() {
    await openDrawer(page)
    await page.getByRole('link', { name: de('route.recycleBin') }).click()
  }

  await signIn(page, 'admin', '/recycle-bin')
  await expectCounts(3, 1, 2)
  await open('students', de('label.filter_by_name'), 'hannah')
  await expect(button(page, 'btn.unarchive')).toHaveCount(0)

  await openBin()
  await open('label.vehicles', 'ID', '1')
  await expect(button(page, 'btn.unarchive')).toHaveCount(0)

  await openBin()
  await open('events', 'ID', String(id))
  const overlap = page.getByRole('dialog', { name: de('messages.restore_error') })
  await expect(overlap).toContainText('05.03.2030 11:00')
  await admin('DELETE', `/appointments/practices/${other.id}`)
  await overlap.getByRole('button', { name: de('btn.try_again') }).click()
  await expect(button(page, 'btn.unarchive')).toHaveCount(0)

  await openBin()
  await expectCounts(2, 1, 1)
})
