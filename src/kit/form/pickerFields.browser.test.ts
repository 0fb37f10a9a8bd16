/*
 * Works the date, period and time pickers in a real browser, by mouse and by keys, and checks what
 * they report and when. Most of the fields get a fixed value and mock handlers, so a reported
 * value does not come back by itself: the next opening starts from the old value unless a test
 * rerenders. The mocks for saving and clearing are shared, and are emptied before each test.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { h } from 'vue'
import { t } from '@/locales/I18n'
import DatePickerField from './DatePickerField.vue'
import DateRangeField from './DateRangeField.vue'
import TimePicker from './TimePicker.vue'
import TimePickerField from './TimePickerField.vue'

const save = vi.fn()
const clear = vi.fn()
beforeEach(() => void vi.clearAllMocks())

const field = (name: string) => page.getByRole('textbox', { name })
/**
 * Patterns for days with one digit start with a space, so that / 5. März/ does not also match the
 * 15th or the 25th.
 */
const day = (name: RegExp) => page.getByRole('dialog').getByRole('button', { name })
const press = (key: 'btn.ok' | 'btn.cancel') =>
  page.getByRole('button', { name: t(key), exact: true }).click()

it('takes a date only with OK', async () => {
  await render(DatePickerField, {
    props: { label: 'Datum', value: '2024-03-05', min: '2024-03-04', onSave: save, onClear: clear },
  })
  await expect.element(field('Datum')).toHaveValue('05.03.2024')

  await field('Datum').click()
  await expect.element(day(/ 3. März/)).toBeDisabled()
  await day(/31. März/).click()
  await press('btn.cancel')
  // The 31st was picked but cancelled. The next opening confirms at once and must give the 5th,
  // which shows that the cancelled pick was forgotten.
  expect(save).not.toHaveBeenCalled()

  await field('Datum').click()
  await press('btn.ok')
  expect(save).toHaveBeenLastCalledWith('2024-03-05')

  await field('Datum').click()
  await day(/31. März/).click()
  await press('btn.ok')
  expect(save).toHaveBeenLastCalledWith('2024-03-31')

  // The button that bears the field's name clears. It must not open the dialog as well, though it
  // belongs to a field that opens on click.
  await page.getByRole('button', { name: 'Datum' }).click()
  expect(clear).toHaveBeenCalledOnce()
  expect(page.getByRole('dialog').elements()).toHaveLength(0)
  // The form still has it.
  await expect.element(field('Datum')).toHaveValue('05.03.2024')
})

it('takes a date with its day where nothing else is to be picked', async () => {
  await render(DatePickerField, {
    props: { label: 'Datum', value: '2024-03-05', endsWithDay: true, onSave: save },
  })
  // The day that it shows already ends it, too.
  for (const picked of [/ 5. März/, /31. März/]) {
    await field('Datum').click()
    await day(picked).click()
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  }
  // Comparing the full list of calls also proves that each pick saved just once. The value stays
  // the 5th throughout, so the first round picks the day already shown.
  expect(save.mock.calls).toEqual([['2024-03-05'], ['2024-03-31']])
})

it('takes a birth date with its day, after the year and the month', async () => {
  await render(DatePickerField, {
    props: { label: 'Geburtstag', max: '2008-11-20', startWithYear: true, onSave: save },
  })
  await field('Geburtstag').click()
  await page.getByText('2001', { exact: true }).click()
  await page.getByRole('button', { name: 'März' }).click()
  await day(/15. März 2001/).click()
  // One call in all: choosing the year and the month must not save anything yet.
  expect(save.mock.calls).toEqual([['2001-03-15']])
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})

it('is worked by keys alone', async () => {
  await render(DatePickerField, {
    props: { label: 'Datum', value: '2024-03-05', onSave: save, onClear: clear },
  })
  // Focus is set directly, since a click would already open the dialog.
  field('Datum').element().focus()
  await userEvent.keyboard('{Enter}')
  await expect.element(page.getByRole('dialog', { name: 'Datum' })).toBeVisible()
  await userEvent.keyboard('{Escape}')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  await expect.element(field('Datum')).toHaveFocus()

  await userEvent.keyboard('{Enter}')
  await expect.element(page.getByRole('dialog')).toBeVisible()
  // Tabs on until the chosen day has focus, so the test needn't know how many stops come before
  // it.
  await expect
    .poll(async () => {
      await userEvent.tab()
      return day(/ 5. März/).element()
    })
    .toHaveFocus()
  // Down goes a week ahead, from the 5th to the 12th, and right one day more, to the 13th. Enter
  // picks that day, and two tabs lead on to the button that confirms.
  await userEvent.keyboard('{ArrowDown}{ArrowRight}{Enter}')
  await userEvent.tab()
  await userEvent.tab()
  await userEvent.keyboard('{Enter}')
  expect(save).toHaveBeenLastCalledWith('2024-03-13')

  await userEvent.keyboard('{Delete}')
  expect(clear).toHaveBeenCalledOnce()
})

it('leaves the keys to a button that stands in it', async () => {
  // Stopping the click keeps it from the field around the button. What is left to test are the key
  // presses themselves, which must neither open the dialog nor clear the time.
  const step = vi.fn((event: Event) => event.stopPropagation())
  await render(TimePickerField, {
    props: { value: '08:00', onClear: clear },
    slots: { after: () => h('button', { onClick: step }, '+5') },
  })
  page.getByRole('button', { name: '+5' }).element().focus()
  await userEvent.keyboard('{Enter}{Delete}')
  expect(step).toHaveBeenCalledOnce()
  expect(clear).not.toHaveBeenCalled()
  expect(page.getByRole('dialog').elements()).toHaveLength(0)
})

it('gives the two ends of a period in order, one day, or none', async () => {
  const change = vi.fn()
  const { rerender } = await render(DateRangeField, {
    props: { label: 'Zeitraum', modelValue: ['2024-05-10'], 'onUpdate:modelValue': change },
  })
  await field('Zeitraum').click()
  // The second end lies before the first, and the result is still in order.
  await day(/ 2. Mai/).click()
  await press('btn.ok')
  expect(change).toHaveBeenLastCalledWith(['2024-05-02', '2024-05-10'])

  // Given in the wrong order, the period is shown from the earlier day to the later.
  await rerender({ modelValue: ['2024-05-10', '2024-05-02'] })
  await expect.element(field('Zeitraum')).toHaveValue('from 02.05.2024 to 10.05.2024')
  await field('Zeitraum').click()
  // With both ends set, a further day starts a new period, so the 20th stands alone.
  await day(/20. Mai/).click()
  await press('btn.ok')
  expect(change).toHaveBeenLastCalledWith(['2024-05-20'])

  await field('Zeitraum').click()
  // The first click starts anew with the 2nd, and the second click on it takes it away again,
  // which leaves an empty list.
  await day(/ 2. Mai/).click()
  await day(/ 2. Mai/).click()
  await press('btn.ok')
  expect(change).toHaveBeenLastCalledWith([])
})

it('keeps the shown minute when only the hour changes, and refuses a typed time outside the limits', async () => {
  const { rerender } = await render(TimePickerField, {
    props: { label: 'Beginn', value: '11:45', max: '18:30', onSave: save },
  })
  await field('Beginn').click()
  // Locators search anew on each use, so this pair also serves after the dialog was closed and
  // opened again.
  const [hour, minute] = page.getByRole('dialog').getByRole('textbox').all()
  await page.getByText('12', { exact: true }).click()
  await expect.element(hour!).toHaveValue('12')
  await expect.element(minute!).toHaveValue('45')
  await press('btn.ok')
  expect(save).toHaveBeenLastCalledWith('12:45')

  await field('Beginn').click()
  // The value is still 11:45, so 18 makes it 18:45, past the limit of 18:30. OK stays disabled
  // until the minute is changed to 15.
  await hour!.fill('18')
  await expect.element(page.getByRole('button', { name: t('btn.ok'), exact: true })).toBeDisabled()
  await minute!.fill('15')
  await press('btn.ok')
  expect(save).toHaveBeenLastCalledWith('18:15')

  // Without a time there is no minute to keep, so hour 14 gives 14:00.
  await rerender({ value: undefined })
  await field('Beginn').click()
  await page.getByText('14', { exact: true }).click()
  await press('btn.ok')
  expect(save).toHaveBeenLastCalledWith('14:00')
})

it('picks a time in two steps, and starts over after a step without the second', async () => {
  await render(TimePicker, { props: { label: 'Arbeitsbeginn', disabled: false } })
  const entries = page.getByRole('menuitem')
  await field('Arbeitsbeginn').click()
  await expect.element(entries).toHaveLength(24)
  // Choosing an hour swaps the 24 hours for 12 minutes, five apart. Escape here drops the
  // half-made choice, and the field shows 07:00, not 08:00.
  await page.getByText('08:00').click()
  await expect.element(entries).toHaveLength(12)
  await userEvent.keyboard('{Escape}')
  await expect.element(entries).toHaveLength(0)
  await expect.element(field('Arbeitsbeginn')).toHaveValue('07:00')

  await userEvent.keyboard('{Enter}')
  await expect.element(entries).toHaveLength(24)
  await expect.element(page.getByRole('menuitem', { name: '07:00' })).toHaveFocus()
  // From 07:00, down and Enter choose hour 8. The minutes start at 08:00, so one more step down
  // gives 08:05.
  await userEvent.keyboard('{ArrowDown}{Enter}')
  await expect.element(entries).toHaveLength(12)
  await userEvent.keyboard('{ArrowDown}{Enter}')
  await expect.element(field('Arbeitsbeginn')).toHaveValue('08:05')
})
