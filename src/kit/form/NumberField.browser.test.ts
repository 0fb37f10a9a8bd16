/*
 * Checks NumberField and EuroField side by side in a real browser: which number a text becomes,
 * what a submit sends, and how the figure is shown after focus has left. The helper mounts either
 * one in a small form and returns the live model, the last submitted figure and a locator. Later
 * tests change the model or the limits from outside, work the arrow keys, and ask whether a
 * surrounding form notices a text that was refused.
 */
import { expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { defineComponent, h, reactive, ref } from 'vue'
import { useForm } from '@/composables/useForm'
import { holdsChanges } from '@/composables/work'
import EuroField from './EuroField.vue'
import NumberField from './NumberField.vue'

/** A field in a form, as screens use it. */
async function mount(
  Field: typeof NumberField | typeof EuroField,
  initial: number | null,
  limits: object = {},
) {
  const figure = ref(initial)
  // Starts with a marker of its own, because null is already the figure of an empty field. A
  // submit that never ran can so be told from one that sent null.
  const sent = ref<number | null | 'nothing'>('nothing')
  // The limits are spread inside the render function, so a reactive object passed as limits can
  // still change the props after mounting.
  const Form = defineComponent(() => () => [
    h('form', { onSubmit: (event: Event) => (event.preventDefault(), (sent.value = figure.value)) }, [
      h(Field, {
        label: 'Betrag',
        ...limits,
        modelValue: figure.value,
        'onUpdate:modelValue': (value) => (figure.value = value),
      }),
      h('button', 'Speichern'),
    ]),
  ])
  await render(Form)
  return { figure, sent, field: page.getByRole('textbox', { name: 'Betrag' }) }
}

const euros = {}
const litres = { isPlain: true }
const whole = { isPlain: true, isWhole: true }
const refused = 'nothing'

// A row without "pasted" expects the same result for both ways of entry. "1.234" has one: typed it
// is 1234, filled in at once it is refused. Plain fields show no grouping, so "15.000" is 15000
// and is shown as "15000".
it.each<
  [
    text: string,
    kind: { isPlain?: boolean; isWhole?: boolean; min?: number; max?: number; required?: boolean; empty?: 0 },
    typed: number | null | typeof refused,
    shown?: string,
    pasted?: typeof refused,
  ]
>([
  ['12.50', euros, 12.5, '12,50'],
  ['12,50', euros, 12.5, '12,50'],
  ['1234.5', euros, 1234.5, '1.234,50'],
  ['1.234,50', euros, 1234.5, '1.234,50'],
  ['1,234.50', euros, 1234.5, '1.234,50'],
  [' 12,50 €', euros, 12.5, '12,50'],
  ['1 234,5', euros, 1234.5, '1.234,50'],
  ['1.234.567', euros, 1234567, '1.234.567,00'],
  ['1.2934,5', euros, 12934.5, '12.934,50'],
  ['1.234', euros, 1234, '1.234,00', refused],
  [',50', euros, 0.5, '0,50'],
  ['1,234', euros, refused],
  ['0.125', euros, refused],
  ['1.234.56', euros, refused],
  ['12,345.6.7', euros, refused],
  ['zwölf', euros, refused],
  ['-5', euros, refused],
  ['-5', { min: -100 }, -5, '-5,00'],
  ['10000', { max: 10000 }, 10000, '10.000,00'],
  ['10000,01', { max: 10000 }, refused],
  ['0', { required: true }, 0, '0,00'],
  ['41,5', litres, 41.5, '41,5'],
  ['175.9', litres, 175.9, '175,9'],
  ['41.255', litres, refused],
  ['99', whole, 99, '99'],
  ['15.000', whole, 15000, '15000'],
  ['99,9', whole, refused],
  ['1.5', { ...whole, empty: 0 }, refused],
  ['12x', whole, refused],
])('takes "%s" with %o as %s', async (text, { isPlain, ...limits }, typed, shown, pasted) => {
  // The kind picks the component, and the rest of the row is handed on as props.
  const { field, sent } = await mount(isPlain ? NumberField : EuroField, null, limits)
  // The submit comes first, so the figure has to be up to date before the field loses focus.
  // Refused rows expect that nothing was sent at all and that the field then describes an error.
  const send = async (expected: typeof typed) => {
    await userEvent.keyboard('{Enter}')
    expect(sent.value).toBe(expected)
    await userEvent.tab()
    if (expected === refused) await expect.element(field).toHaveAccessibleDescription(/./)
    else await expect.element(field).toHaveValue(shown)
    sent.value = 'nothing'
  }
  await field.click()
  await userEvent.keyboard(text)
  await send(typed)
  await field.fill(text)
  await send(pasted ?? typed)
})

it('shows figures in their German form without touching them, and follows changes from outside', async () => {
  const { figure, field } = await mount(EuroField, 0)
  await expect.element(field).toHaveValue('0,00')
  await field.click()
  await userEvent.tab()
  expect(figure.value).toBe(0)

  // The typed 50 is shown as "50" at first. Going to 1200.5 and back to 50 from outside must give
  // "50,00", so the field may not take the second 50 for the one that was typed.
  await field.fill('50')
  for (const [amount, text] of [
    [1200.5, '1.200,50'],
    [50, '50,00'],
  ] as const) {
    figure.value = amount
    await expect.element(field).toHaveValue(text)
  }

  await field.fill('')
  await userEvent.tab()
  expect(figure.value).toBeNull()
})

it('what was shown can be shortened, and a figure from outside takes the error along', async () => {
  const { figure, field } = await mount(EuroField, 1234.5)
  await field.click()
  // Takes ",50" off "1.234,50". The rest must still read as 1234, although the same text filled in
  // at once is refused in the table above.
  await userEvent.keyboard('{End}{Backspace}{Backspace}{Backspace}')
  expect(figure.value).toBe(1234)
  await userEvent.keyboard('x')
  await userEvent.tab()
  await expect.element(field).toHaveAccessibleDescription(/./)
  // The refused text has already set the figure to null, so 200 is a real change, and it replaces
  // both the text and the error.
  figure.value = 200
  await expect.element(field).toHaveValue('200,00')
  await expect.element(field).not.toHaveAccessibleDescription()
  await field.click()
  // Typed behind "200,00" this makes no readable amount. The model then holds null instead of the
  // last good figure.
  await userEvent.keyboard('{End}2,225')
  expect(figure.value).toBeNull()
})

it('a 0 makes room for what is typed, also one that an emptied field holds', async () => {
  const { figure, field } = await mount(EuroField, 0, { empty: 0 })
  await field.click()
  // The second click must not spoil the replacing: the digits still take the place of "0,00"
  // instead of joining it.
  await field.click()
  await userEvent.keyboard('50')
  expect(figure.value).toBe(50)
  // Emptying the field brings the 0 back at once, without leaving it, and the next digits replace
  // that 0 again: "75", not "0,0075".
  await userEvent.keyboard('{Backspace}{Backspace}')
  await expect.element(field).toHaveValue('0,00')
  expect(figure.value).toBe(0)
  await userEvent.keyboard('75')
  await expect.element(field).toHaveValue('75')
})

it.each(['12,50', ''])('a field with "%s" that is switched off goes back to its figure', async (text) => {
  // Each text breaks one of the first two limits: "12,50" is not whole and "" is not allowed when
  // required. Both leave null in the model until switching off restores the 50 from mounting.
  const limits = reactive({ isWhole: true, required: true, disabled: false })
  const { figure, field } = await mount(NumberField, 50, limits)
  await field.fill(text)
  await userEvent.tab()
  expect(figure.value).toBeNull()
  limits.disabled = true
  await expect.element(field).toHaveValue('50')
  expect(figure.value).toBe(50)
})

it('a form holds what a figure in it can’t take; without a form nobody is asked', async () => {
  const alone = await mount(EuroField, null)
  await alone.field.fill('zwölf')
  // holdsChanges takes no argument, so this has to be asked before the form made with useForm is
  // rendered.
  expect(holdsChanges()).toBe(false)
  await render(
    defineComponent(() => {
      const { form, field } = useForm({ values: { price: null as number | null }, send: () => null! })
      return () => h(EuroField, { ...field('price'), modelValue: form.price })
    }),
  )
  // The field mounted first is still on the page, hence the last one.
  await page.getByRole('textbox').last().fill('zwölf')
  expect(holdsChanges()).toBe(true)
})

it('an empty field is sent as nothing or as 0, or not at all', async () => {
  const { figure, sent, field } = await mount(EuroField, 5, { required: true })
  await field.fill('')
  await userEvent.keyboard('{Enter}')
  expect([figure.value, sent.value]).toEqual([null, 'nothing'])
  await expect.element(field).toHaveAccessibleDescription(/./)
})

it('arrows add a step, stay within the limits and leave a refused text alone', async () => {
  const { figure, field } = await mount(NumberField, 3, { isWhole: true, step: 5, max: 10 })
  await field.click()
  await userEvent.keyboard('{ArrowUp}')
  expect(figure.value).toBe(8)
  // 8 + 5 would be 13, so the step stops at the maximum of 10.
  await userEvent.keyboard('{ArrowUp}')
  expect(figure.value).toBe(10)
  await field.fill('11')
  await userEvent.keyboard('{ArrowUp}')
  await expect.element(field).toHaveValue('11')
})

it('arrows keep the cents', async () => {
  const { figure, field } = await mount(NumberField, 22.51, { step: 1 })
  await field.click()
  // toBe compares exactly, so a remainder from binary fractions in 22.51 - 1 - 1 would fail here.
  await userEvent.keyboard('{ArrowDown}{ArrowDown}')
  expect(figure.value).toBe(20.51)
})
