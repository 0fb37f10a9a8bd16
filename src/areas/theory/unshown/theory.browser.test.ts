/*
 * Fills in the form for a theory topic in a browser, first with a number it must refuse, then with
 * a valid one. The request is mocked, and its answer has to end up among the stored topics.
 */
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { License } from '@/entities/License'
import { TheoryTopic } from '@/entities/TheoryTopic'
import { t } from '@/locales/I18n'
import { TheoryTopicsApi } from '@/services/TheoryTopicsApi'
import TheoryTopicForm from './TheoryTopicForm.vue'

// No page shows this yet.
test('a topic is added only with a number by which it can be sorted', async () => {
  License.create([{ id: 3, name: 'B' }])
  // The number is a string on purpose: as a numeric value, 1.10 would become 1.1.
  const topic = { title: 'Licht', type: 'basic', licensesIds: [3], orderIndex: '1.10' }
  const create = vi.spyOn(TheoryTopicsApi, 'create')
  create.mockResolvedValue({ data: [{ id: 7, ...topic }], status: 200, headers: {} })
  const { emitted } = await render(TheoryTopicForm)
  const number = page.getByRole('textbox', { name: t('label.number') })
  const save = () => page.getByRole('button', { name: t('btn.save') }).click()

  await page.getByRole('textbox', { name: t('form.title') }).fill('Licht')
  await page.getByRole('combobox', { name: t('form.licenses') }).click({ force: true })
  await page.getByRole('option', { name: 'B' }).click()
  // Closes the list of licenses before the next field is filled.
  await userEvent.keyboard('{Escape}')
  await number.fill('1,10')
  await save()
  // Any text will do as the description; what matters is that the field explains the refusal and
  // nothing is sent.
  await expect.element(number).toHaveAccessibleDescription(/./)
  expect(create).not.toHaveBeenCalled()
  await number.fill('1.10')
  await save()
  await expect.poll(() => emitted('close')).toHaveLength(1)
  expect(create).toHaveBeenCalledExactlyOnceWith(topic)
  // Id 7 occurs only in the mocked answer, so the topic was stored from there.
  expect(TheoryTopic.find(7)?.title).toBe('Licht')
})
