import { expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { VAutocomplete, VDataTableVirtual, VSelect } from 'vuetify/components'

// A school has some thousand students. Screens rely on the widget kit to draw only those in sight.
const students = Array.from({ length: 4000 }, (_, index) => ({
  value: index,
  title: `Schüler ${index}`,
  props: { disabled: index === 1 },
}))
const items = [
  { type: 'subheader', title: 'Aktiv' },
  ...students.slice(0, 3),
  { type: 'divider' },
  ...students.slice(3),
]

it.each([
  ['select', VSelect],
  ['autocomplete', VAutocomplete],
])('draws the visible entries of a %s', async (_, component) => {
  const { emitted } = await render(component as typeof VSelect, { props: { label: 'Schüler', items } })
  page.getByRole('combobox', { name: 'Schüler' }).element().focus()
  await userEvent.keyboard('{ArrowDown}')
  await expect.element(page.getByText('Aktiv')).toBeVisible()
  const option = (name: string) => page.getByRole('option', { name, exact: true })
  await expect.element(option('Schüler 5')).toBeVisible()
  expect(page.getByRole('option').elements().length).toBeLessThan(60)

  await expect.element(option('Schüler 0')).toHaveFocus()
  await userEvent.keyboard('{ArrowDown}')
  await expect.element(option('Schüler 2')).toHaveFocus()
  await userEvent.keyboard('{End}')
  await expect.element(option('Schüler 3999')).toHaveFocus()
  await userEvent.keyboard('{Enter}')
  expect(emitted('update:modelValue')).toEqual([[3999]])
})

it('draws the visible rows of a table', async () => {
  await render(VDataTableVirtual, {
    props: { items: students, headers: [{ key: 'title', title: 'Name' }], height: 400 },
  })
  await expect.element(page.getByRole('cell', { name: 'Schüler 3', exact: true })).toBeVisible()
  expect(page.getByRole('row').elements().length).toBeLessThan(60)
})
