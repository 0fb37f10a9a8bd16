import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { h } from 'vue'
import { VApp } from 'vuetify/components'
import { showAlert, showConfirm } from '@/helpers/NativeDialogs'
import Questions from './Questions.vue'

const question = { text: 'Archive this?', action: 'Archive', isDestructive: true }

it('asks one thing after another, and no question outlives the frame', async () => {
  const { unmount } = await render({ render: () => h(VApp, () => h(Questions)) })
  const answers = [showConfirm(question), showConfirm(question), showAlert('Saved', 'In your documents')]
  const asked = page.getByRole('alertdialog', { name: 'Confirm' })
  await expect.element(asked).toHaveAccessibleDescription('Archive this?')
  await expect.element(asked.getByRole('button', { name: 'Cancel' })).toHaveFocus()
  await asked.getByRole('button', { name: 'Archive' }).click()
  await userEvent.keyboard('{Escape}')
  await page.getByRole('alertdialog', { name: 'Saved' }).getByRole('button').click()
  expect(await Promise.all(answers)).toEqual([true, false, undefined])

  const left = showConfirm(question)
  await unmount()
  expect(await left).toBe(false)
  const box = vi.spyOn(window, 'confirm').mockReturnValue(true)
  expect(await showConfirm(question)).toBe(true)
  expect(box).toHaveBeenCalledOnce()
})
