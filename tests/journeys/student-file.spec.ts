import { button, de, expect, test } from './support'
import { inTree, openDirectory, reloadQuietly } from './studentsDirectory'

test.skip(({ isMobile }) => isMobile, 'Small screens have the paged list')

test('a student is edited from the file and shut out; the file and the tree follow', async ({
  page,
  school,
}) => {
  await openDirectory(page)
  await inTree(page, /^Aylin Schulz/).click()
  await inTree(page, 'Meyer Mila').click()
  const name = page.getByRole('heading', { name: 'Mila Meyer' })
  await expect(name).toBeVisible()

  await button(page, 'btn.edit').click()
  const form = page.getByRole('dialog')
  await form.getByRole('textbox', { name: de('form.phone_mobile'), exact: true }).fill('0171 2345678')
  await form.getByRole('button', { name: de('btn.save') }).click()
  await expect(form).toHaveCount(0)
  await expect(
    button(page, 'label.student_phone_explanation').or(page.getByText('0171 2345678')),
  ).toBeVisible()

  const costs = page.getByRole('link', { name: /€.+€/ })
  const before = (await costs.textContent())!
  await school.change({ users: { student: { balance: 5000 } } })
  await expect(costs).not.toHaveText(before)

  await page.getByRole('button', { name: 'Startseite' }).click()
  await page.getByRole('button', { name: `${de('btn.remove')}: ${de('label.active')}` }).click()
  await page.getByRole('button', { name: 'Meyer Mila', exact: true }).last().click()
  const active = page.getByRole('checkbox', { name: `${de('label.active')}: Mila Meyer` })
  await school.fail({ path: '/students/1/make-active', status: 403, body: { message: 'Nein.' } })
  await active.click()
  await expect(page.getByText(de('label.error_performing_the_action'))).toBeVisible()
  await expect(active).toBeChecked()

  await reloadQuietly(page, school, () => active.click())
  await expect(active).not.toBeChecked()
  await expect(inTree(page, 'Meyer Mila')).toHaveCSS('font-style', 'italic')
})

test('weights order the exam list; what is refused keeps the dialog and its reason', async ({
  page,
  school,
}) => {
  await openDirectory(page)
  const names = page
    .getByRole('table', { name: de('label.exam_list') })
    .getByRole('row')
    .getByRole('button')
  await expect(names.first()).toHaveText('Karl Bauer')
  const before = await names.allTextContents()

  const dialog = page.getByRole('dialog', { name: de('label.exam_list_sorting_preferences') })
  const weight = dialog.getByRole('textbox', {
    name: de('examListSortingCriteria.15_PASSED_THEORY_EXAM.title'),
  })
  const save = dialog.getByRole('button', { name: de('btn.save') })
  await button(page, 'label.exam_list_sorting_preferences').click()
  await weight.fill('')
  await expect(weight).toHaveValue('0')
  await weight.fill('11')
  await save.click()
  await expect(dialog.getByText('von 0 bis 10')).toBeVisible()
  await weight.fill('10')
  await expect(dialog.getByText('von 0 bis 10')).toHaveCount(0)
  await school.fail({ path: '/exam-list-sorting-criteria', mode: 'drop', times: 9 })
  await save.click()
  await expect(page.getByText(de('messages.no_internet_connection'))).toBeVisible()
  await school.mend()
  await save.click()
  await expect(dialog).toHaveCount(0)
  await expect(names.first()).not.toHaveText('Karl Bauer')

  await button(page, 'label.exam_list_sorting_preferences').click()
  const reset = dialog.getByRole('button', { name: de('btn.resetToDefault') })
  await school.fail({
    path: '/exam-list-sorting-criteria',
    method: 'DELETE',
    status: 422,
    body: { message: 'Gesperrt.' },
  })
  await reset.click()
  await expect(page.getByText('Gesperrt.')).toBeVisible()
  await expect(weight).toHaveValue('10')
  await reset.click()
  await expect(dialog).toHaveCount(0)
  await expect.poll(() => names.allTextContents()).toEqual(before)

  await names.first().click()
  await expect(page.getByRole('heading', { name: 'Karl Bauer' })).toBeVisible()
})
