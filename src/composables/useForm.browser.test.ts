import { expect, test, vi, type Mock } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { defineComponent, h } from 'vue'
import { VBtn, VForm, VTextField } from 'vuetify/components'
import type { Answer } from '@/services/answers'
import { useForm } from './useForm'

const stored = { name: 'Ada', hours: [{ start: '07:00' }] }

/** A form for a stored row, as screens build them. */
async function open(
  send: Mock<() => Promise<Answer<unknown> | false>> = vi.fn(() => new Promise(() => {})),
  latest?: () => Promise<typeof stored>,
  done?: (data: unknown, sent: typeof stored) => unknown,
) {
  const Form = defineComponent(() => {
    const rules = { name: 'required' }
    const { form, field, reset, submit } = useForm({ values: stored, rules, send, latest, done })
    return () =>
      h(VForm, { onSubmit: (event: Event) => (event.preventDefault(), submit()) }, () => [
        h(VTextField, {
          ...field('name'),
          modelValue: form.name,
          'onUpdate:modelValue': (text) => (form.name = text),
        }),
        h(VTextField, {
          label: 'Beginn',
          modelValue: form.hours[0]!.start,
          'onUpdate:modelValue': (text) => (form.hours[0]!.start = text),
        }),
        h(VBtn, { type: 'submit' }, () => 'Speichern'),
        h(VBtn, { onClick: reset }, () => 'Verwerfen'),
      ])
  })
  await render(Form)
  return { send, start: page.getByLabelText('Beginn') }
}

test('editing changes no stored row, and what was typed can be taken back, each time', async () => {
  const { start } = await open()
  for (const time of ['08:00', '09:00']) {
    await start.fill(time)
    expect(stored.hours).toEqual([{ start: '07:00' }])
    await page.getByRole('button', { name: 'Verwerfen' }).click()
    await expect.element(start).toHaveValue('07:00')
  }
})

test('a double click on a form with rules sends once', async () => {
  const { send } = await open()
  await page.getByRole('button', { name: 'Speichern' }).dblClick()
  await expect.poll(() => send.mock.calls.length).toBe(1)
  expect(send).toHaveBeenCalledWith(stored)
})

test('what others have changed meanwhile is kept, and shows', async () => {
  const send = vi.fn(async () => ({ data: {}, status: 200, headers: {} }) as never)
  const { start } = await open(send, async () => ({ ...stored, name: 'Grace' }))
  await start.fill('08:00')
  await page.getByRole('button', { name: 'Speichern' }).click()
  await expect.element(page.getByRole('textbox').first()).toHaveValue('Grace')
  await expect.element(start).toHaveValue('08:00')
  expect(send).toHaveBeenCalledWith({ name: 'Grace', hours: [{ start: '08:00' }] })
})

test('what is typed while it saves was not sent', async () => {
  let answer = (_: Answer<unknown>) => {}
  const send = vi.fn(() => new Promise<Answer<unknown>>((resolve) => (answer = resolve)))
  const done = vi.fn()
  const { start } = await open(send, undefined, done)
  await start.fill('08:00')
  await page.getByRole('button', { name: 'Speichern' }).click()
  await expect.poll(() => send.mock.calls.length).toBe(1)
  await start.fill('09:00')
  answer({ data: {}, status: 200, headers: {} })
  await expect.poll(() => done.mock.calls).toEqual([[{}, { name: 'Ada', hours: [{ start: '08:00' }] }]])
  await expect.element(start).toHaveValue('09:00')
})
