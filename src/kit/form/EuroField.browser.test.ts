/*
 * Drives a EuroField in a real browser and compares the text it hands to its form, the text a
 * submit sends, and what it shows once focus has left. The helper mounts the field in a small form
 * whose model the tests can read and also change from outside. A table covers the accepted and
 * refused spellings, and a second test covers amounts that arrive through the model.
 */
import { expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { defineComponent, h, ref } from 'vue'
import EuroField from './EuroField.vue'

/** A field in a form, as screens use it. */
async function mount(initial: string | number | null, limits: object = {}) {
  const amount = ref(initial)
  const sent = ref<typeof initial>()
  const Form = defineComponent(() => () => [
    h('form', { onSubmit: (event: Event) => (event.preventDefault(), (sent.value = amount.value)) }, [
      h(EuroField, {
        label: 'Betrag',
        ...limits,
        modelValue: amount.value,
        'onUpdate:modelValue': (value) => (amount.value = value),
      }),
      h('button', 'Speichern'),
    ]),
  ])
  await render(Form)
  return { amount, sent, field: page.getByRole('textbox', { name: 'Betrag' }) }
}

const refused = null

it.each<
  [
    text: string,
    limits: { min?: number; max?: number; isWhole?: boolean },
    typed: string | null,
    pasted?: string | null,
  ]
>([
  ['12.50', {}, '12,50'],
  ['12,50', {}, '12,50'],
  ['1234.5', {}, '1.234,50'],
  ['1.234,50', {}, '1.234,50'],
  ['1,234.50', {}, '1.234,50'],
  [' 12,50 €', {}, '12,50'],
  ['1 234,5', {}, '1.234,50'],
  ['1.234.567', {}, '1.234.567,00'],
  ['1.2934,5', {}, '12.934,50'],
  ['1.234', {}, '1.234,00', refused],
  ['1,234', {}, refused],
  ['0.125', {}, refused],
  ['1.234.56', {}, refused],
  ['12,345.6.7', {}, refused],
  ['zwölf', {}, refused],
  ['-5', {}, refused],
  ['-5', { min: -100 }, '-5,00'],
  ['20000', { max: 10000 }, refused],
  ['99', { isWhole: true }, '99,00'],
  ['99,9', { isWhole: true }, refused],
])('takes "%s" with %o as %s', async (text, limits, typed, pasted = typed) => {
  const { field, sent } = await mount('', limits)
  // Enter submits while the text is still being edited; Tab then leaves the field, which shows its
  // final form or an error. If no submit ran, the value is still undefined and counts as refused,
  // just like null.
  const send = async (expected: string | null) => {
    await userEvent.keyboard('{Enter}')
    expect(sent.value ?? null).toBe(expected)
    await userEvent.tab()
    // A whole amount is sent as "99,00" but shown as "99".
    if (expected) await expect.element(field).toHaveValue(limits.isWhole ? text : expected)
    else await expect.element(field).toHaveAccessibleDescription(/./)
    // Without this, a refused second round would still find the value of the first.
    sent.value = undefined
  }
  await field.click()
  await userEvent.keyboard(text)
  await send(typed)
  // Sets the text in one go instead of key by key. "1.234" tells the two apart: typed it becomes
  // "1.234,00", filled in it is refused.
  await field.fill(text)
  await send(pasted)
})

it('shows amounts in their German form without touching them, and follows changes from outside', async () => {
  const { amount, field } = await mount(0)
  await expect.element(field).toHaveValue('0,00')
  await field.click()
  await userEvent.tab()
  expect(amount.value).toBe(0)

  amount.value = '1200,5'
  await expect.element(field).toHaveValue('1.200,50')
  expect(amount.value).toBe('1200,5')

  await field.fill('')
  await userEvent.tab()
  expect(amount.value).toBe('')
})
