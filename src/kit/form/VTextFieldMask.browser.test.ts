/*
 * Types into a masked text field and compares the shown text with the model. The two can differ:
 * unless applyAfter is false, an unfinished text is shown but does not reach the model.
 */
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { defineComponent, h, ref } from 'vue'
import VTextFieldMask from './VTextFieldMask.vue'

// Five digits in "######" leave the model empty, and a seventh is dropped. In "##.##" the dot
// waits for a third digit: "12." stays "12", while "123" becomes "12.3".
it.each([
  { typed: '12a3', mask: '######', options: { applyAfter: false }, shown: '123', value: '123' },
  { typed: '12345', mask: '######', options: {}, shown: '12345', value: '' },
  { typed: '1234567', mask: '######', options: {}, shown: '123456', value: '123456' },
  { typed: '12.', mask: '##.##', options: { applyAfter: false }, shown: '12', value: '12' },
  { typed: '123', mask: '##.##', options: { applyAfter: false }, shown: '12.3', value: '12.3' },
  { typed: 'ab-1', mask: '###', options: { alphanumeric: true }, shown: 'AB1', value: 'AB1' },
  { typed: 'AB1', mask: '###', options: { alphanumeric: true, lowerCase: true }, shown: 'ab1', value: 'ab1' },
])('"$typed" in $mask with $options', async ({ typed, mask, options, shown, value }) => {
  const model = ref('')
  const masked = vi.fn()
  await render(
    defineComponent(
      () => () =>
        h(VTextFieldMask, {
          label: 'Nummer',
          options: { inputMask: mask, outputMask: mask, ...options },
          modelValue: model.value,
          'onUpdate:modelValue': (text) => (model.value = text),
          onMasked: masked,
        }),
    ),
  )
  const field = page.getByRole('textbox', { name: 'Nummer' })
  await field.click()
  await userEvent.keyboard(typed)
  expect(model.value).toBe(value)
  await expect.element(field).toHaveValue(shown)
  // The event is expected where the row doesn't name applyAfter and the mask was filled; the check
  // looks for the key, not its value.
  expect(masked.mock.calls.length > 0).toBe(!('applyAfter' in options) && value !== '')
})
