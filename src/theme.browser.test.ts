import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'

test('row actions show while the pointer or the focus is in their row', async () => {
  document.body.innerHTML = `
    <p>Anderswo</p>
    <div class="table-row"><span>Zeile</span> <button class="hidden-until-row-hovered">Löschen</button></div>`
  const button = page.getByRole('button')
  const isSeen = () => getComputedStyle(button.element()).opacity === '1'
  await page.getByText('Anderswo').hover()
  await expect.poll(isSeen).toBe(false)
  await page.getByText('Zeile').hover()
  await expect.poll(isSeen).toBe(true)
  await page.getByText('Anderswo').hover()
  await userEvent.keyboard('{Tab}')
  await expect.poll(isSeen).toBe(true)
})
