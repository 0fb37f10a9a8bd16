import { expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { defineComponent, h, ref } from 'vue'
import { amountOf } from '@/helpers/money'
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

it.each<[typed: string, limits: object, sent: string]>([
  ['1234,5', {}, '1.234,50'],
  ['12.5', {}, '12,50'],
  ['1.234,5', {}, '1.234,50'],
  ['1.234.567', {}, '1.234.567,00'],
  ['0.125', {}, '0,12'],
  ['12,345', {}, '12,34'],
  ['-5', {}, '5,00'],
  ['-5', { min: -100 }, '-5,00'],
  ['20000', { max: 10000 }, '10.000,00'],
  ['99,9', { precision: 0, max: 999 }, '999'],
])('gives a form "%s" with %o as "%s"', async (typed, limits, expected) => {
  const { field, sent } = await mount('', limits)
  await field.click()
  await userEvent.keyboard(typed)
  await page.getByRole('button', { name: 'Speichern' }).click()
  expect(sent.value).toBe(expected)

  sent.value = undefined
  await field.click()
  await userEvent.keyboard('{Control>}a{/Control}')
  await userEvent.keyboard(`${typed}{Enter}`)
  expect(amountOf(sent.value)).toBe(amountOf(expected))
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
