import { expect, test } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { h } from 'vue'
import { VListItem } from 'vuetify/components'
import RightClickMenu from './RightClickMenu.vue'

const items = [{ id: 1 }, { id: 2 }]
const open = () =>
  render(() => [
    h('input'),
    ...items.map((item) =>
      h(
        RightClickMenu,
        { item },
        {
          default: ({ showItemMenu }: { showItemMenu: (event: MouseEvent, of: typeof item) => void }) =>
            h('div', { style: 'padding: 40px', onContextmenu: (event) => showItemMenu(event, item) }, [
              `Karte ${item.id}`,
              // As in Safari, which doesn't focus a button that is clicked.
              h('div', { onMousedown: (event) => event.preventDefault() }, [
                h('button', { onClick: (event) => showItemMenu(event, item) }, `Aktionen ${item.id}`),
              ]),
            ]),
          ...(item.id === 1 && { menu: () => h(VListItem, { title: 'Löschen', onClick: () => {} }) }),
        },
      ),
    ),
  ])
const entry = page.getByText('Löschen')
const place = () => entry.element().closest('.v-overlay__content')!.getBoundingClientRect()

test('a right-click opens the menu at the pointer, and anywhere else closes it', async () => {
  await open()
  expect(document.querySelector('.v-overlay')).toBeNull()
  const first = page.getByText('Karte 1')
  for (const x of [30, 200]) {
    await first.click({ button: 'right', position: { x, y: 20 } })
    await expect.element(entry).toBeVisible()
    await expect.poll(() => place().left - first.element().getBoundingClientRect().left).toBeCloseTo(x, 0)
  }
  await page.getByText('Karte 2').click({ button: 'right', position: { x: 5, y: 5 } })
  await expect.element(page.getByText('No items')).toBeVisible()
  await expect.element(entry).not.toBeInTheDocument()
})

test('by key it opens below its button, and gives the focus back', async () => {
  await open()
  const button = page.getByRole('button', { name: 'Aktionen 1' })
  button.element().focus()
  await userEvent.keyboard('{Enter}')
  await expect.element(entry).toBeVisible()
  await expect.poll(() => place().top - button.element().getBoundingClientRect().bottom).toBeCloseTo(0, 0)
  await userEvent.keyboard('{ArrowDown}{Enter}')
  await expect.element(entry).not.toBeInTheDocument()
  await expect.element(button).toHaveFocus()

  // A click elsewhere closes it too, and then the focus belongs there.
  await button.click()
  await expect.element(entry).toBeVisible()
  const other = page.getByRole('textbox')
  await other.click()
  await expect.element(entry).not.toBeInTheDocument()
  await expect.element(other).toHaveFocus()

  await button.click()
  await entry.click()
  await expect.element(button).toHaveFocus()
})
