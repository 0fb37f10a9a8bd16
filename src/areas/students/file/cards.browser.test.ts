/*
 * Renders the smaller cards of a student's file on their own and reads what they show as text,
 * rows, classes or images. They take the shared fixture as a prop, and a test overrides just the
 * fields that its case is about. The balance test also needs the limit in the school store, which
 * has to be set before the card is rendered.
 */
import { beforeEach, expect, it } from 'vitest'
import { config, render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { createMemoryHistory, createRouter } from 'vue-router'
import { useSchoolStore } from '@/stores/school'
import CountryFlag from './CountryFlag.vue'
import StudentFinances from './StudentFinances.vue'
import StudentLessonPrices from './StudentLessonPrices.vue'
import StudentMiscellaneous from './StudentMiscellaneous.vue'
import { routes, student } from './student.fixture'

beforeEach(() => {
  config.global.plugins.push(createRouter({ history: createMemoryHistory(), routes }))
})

/**
 * Line breaks depend on the layout, so each run of white space becomes one blank before texts are
 * compared.
 */
const text = ({ container }: { container: HTMLElement }) => container.innerText.replace(/\s+/g, ' ').trim()

// 'constructor' is a name that plain objects inherit, so a careless lookup by code would find
// something for it.
it.each([
  ['DE', 'Deutschland'],
  ['XK', 'Kosovo'],
  ['deutsch', undefined],
  ['constructor', undefined],
  [null, undefined],
])('the nationality %s has the flag of %s', async (code, country) => {
  const { container } = await render(CountryFlag, { props: { code } })
  const flag = container.querySelector('img')
  expect(flag?.alt).toBe(country)
  // The width stays 0 until the image has loaded, so this also proves that the flag's file exists.
  if (flag) await expect.poll(() => flag.naturalWidth).toBeGreaterThan(0)
})

it('a limit of 0 is a limit, and none is none', async () => {
  const card = await render(StudentMiscellaneous, { props: { student } })
  expect(text(card)).toContain('Lessons per week 0 Lessons per day Unlimited Driving minutes per day 90')
})

it('licences may have kinds of lessons of their own, and some lessons no price', async () => {
  const price = (name: string, value: number) => ({ name, value, event_type_id: 'PRACTICE', group: 'normal' })
  // The keys are licence ids. The fixture's columns are B and A, and the price of 65.50 under id 1
  // lands in the column B.
  const lessonPrices = {
    1: [price('lesson_type.normal', 65.5), price('lesson_type.gratis_exam', 0)],
    // Not among the student's licences.
    9: [price('Own kind', 80)],
  }
  await render(StudentLessonPrices, { props: { student: { ...student, lessonPrices } } })
  const rows = page.getByRole('row').elements() as HTMLElement[]
  // The innerText of a row separates its cells by tabs. The kind that only licence 9 has still
  // gets a row, but no price in either column, and a price of 0 is shown as '-' too.
  expect(rows.map(({ innerText }) => innerText.replace(/\u00a0/g, ' ').split(/\s*\t\s*/))).toEqual([
    ['Lesson type', 'B', 'A'],
    ['Normal', '65,50 €', '-'],
    ['Gratis Exam', '-', '-'],
    ['Own kind', '-', '-'],
  ])
})

it.each([
  [true, /In order to create chargeable appointment/],
  [false, /does not have an assigned price list/],
])('without a price list there are no prices (online payment: %s)', async (quorvia, warning) => {
  await render(StudentFinances, { props: { student: { ...student, quorvia } } })
  await expect.element(page.getByRole('alert')).toHaveTextContent(warning)
  await expect.element(page.getByRole('tab', { name: 'Lesson prices' })).toBeDisabled()
})

// A balance of 90 is above the limit and still has a colour of its own, but no warning icon; 20 is
// below 30 and has both.
it.each([
  [90, 'text-warning', false],
  [20, 'bg-error', true],
])('where 30 € are needed, %d € stand in %s, with a warning: %j', async (balance, color, isWarned) => {
  useSchoolStore().set({ isBalanceLimitEnabled: true, balanceLimitAmount: 30 })
  await render(StudentFinances, { props: { student: { ...student, balance, availableBalance: balance } } })
  const label = page.getByTestId('balance')
  expect([...label.element().classList]).toContain(color)
  // The count of icons is compared with the flag as a number: 1 when a warning is due, 0 when not.
  expect(label.getByRole('img', { name: `Available amount: ${balance},00` }).elements()).toHaveLength(
    Number(isWarned),
  )
})
