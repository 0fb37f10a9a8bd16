import { as, field } from './appointmentDialog'
import { answer, button, de, expect, follow, signIn, test } from './support'

test('an office without a house number is found, and offered to lessons at once', async ({
  page,
  school,
}) => {
  const { id } = await (
    await as(page.request, 'admin')
  )('POST', '/appointments/practices', {
    start: '2030-03-05 10:00:00',
    duration: 45,
    teacherId: 1,
    studentsIds: [5],
    licenseId: 1,
    lessonTypeId: 1,
  })
  await signIn(page, 'admin', '/addresses')
  await button(page, 'label.create_address').click()
  const create = button(page, 'btn.create')
  await expect(create).toBeDisabled()
  await page.getByRole('radio', { name: de('label.invoice_address') }).click()
  await field(page, 'form.last_name').fill('Meier')
  await page.getByRole('radio', { name: de('label.office') }).click()
  await expect(field(page, 'form.last_name')).toBeHidden()
  await field(page, 'form.street').fill('Leopoldstraße')
  await field(page, 'form.plz').fill('80802')
  await field(page, 'form.city').fill('München')
  await create.click()
  await expect(page.getByText('Dieses Feld muss ausgefüllt sein.')).toBeVisible()
  await field(page, 'form.name').fill('Schwabing')
  await create.click()
  await expect(page.getByRole('dialog')).toBeHidden()
  const [, created] = await school.requests('POST /offices')
  expect(created!.body, 'the hidden fields, too').toMatchObject({ clientLastName: 'Meier', houseNr: '' })

  const row = (name: string) => page.getByRole('row', { name })
  const remove = (name: string) => page.getByRole('button', { name: `${de('label.delete')}: ${name}` })
  await expect(remove('Hafen')).toBeDisabled()
  await page.getByRole('button', { name: `${de('label.edit')}: Hafen` }).press('Tab')
  await expect(page.getByText(de('messages.address_in_use'))).toBeVisible()
  await page.getByRole('button', { name: `${de('label.students')}, Hafen` }).click()
  await expect(page.getByRole('dialog').getByRole('link', { name: 'Mila Meyer' })).toBeVisible()
  await button(page, 'btn.close').click()

  await page.getByRole('textbox', { name: de('search') }).fill('MÜNCHEN ')
  await expect(row('Hafen')).toBeHidden()
  await expect(row('Schwabing')).toContainText('80802 München')
  await expect(page.getByRole('main')).not.toContainText('null')

  await follow(page, `/calendar?event_id=${id}`)
  await field(page, 'form.meeting_place').press('ArrowDown')
  await page.getByRole('option', { name: /^Schwabing, Leopoldstraße.*München$/ }).click()
  await expect(field(page, 'form.meeting_place')).toHaveValue(/^Schwabing, Leopoldstraße.*München$/)

  await page.goto('/addresses')
  await row('Schwabing').hover()
  await remove('Schwabing').click()
  await answer(page, 'btn.delete')
  await expect(row('Schwabing')).toBeHidden()
  expect((await school.requests()).filter(({ method }) => method === 'DELETE')).toHaveLength(1)
})
