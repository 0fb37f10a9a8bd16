import { expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import CalendarGraph from './unshown/CalendarGraph.vue'
import ColoredCurrency from './ColoredCurrency.vue'
import LastActivityInDaysIndicator from './LastActivityInDaysIndicator.vue'
import SegmentedProgressBar from './SegmentedProgressBar.vue'
import TrendingIndicator from './TrendingIndicator.vue'

it.each([
  [{ totalValue: 100, requiredSegments: 3 }, 'Praxis 2/3 +10 min. · 100 min. 10m'],
  [{ totalValue: 180 }, 'Praxis 4 · 180 min.'],
  [{ totalValue: 30, requiredSegments: 0 }, 'Praxis 0 +30 min. · 30 min. Not required'],
])('says in words what the bar of %j shows', async (props, text) => {
  const { container } = await render(SegmentedProgressBar, {
    props: { segmentLength: 45, label: 'Praxis', ...props },
  })
  expect(container.innerText.replace(/\s+/g, ' ').trim()).toBe(text)
})

it.each([
  [0, 'Today', 1, 'green'],
  [1, '1 day ago', 1, 'green'],
  [4, '4 days ago', 1, 'green'],
  [5, '5 days ago', 2, 'orange'],
  [10, '10 days ago', 4, 'orange'],
  [11, '11 days ago', 5, 'red'],
])('activity %i days ago reads "%s", with %i dots in %s', async (days, text, dots, color) => {
  await render(LastActivityInDaysIndicator, { props: { days } })
  const indicator = page.getByRole('img', { name: text, exact: true })
  expect(indicator.element().querySelectorAll(`.bg-${color}`)).toHaveLength(dots)
})

it.each([
  [0, 12, '100%', '+12'],
  [40, 30, '75%', '-10'],
  [3, 4, '133%', '+1'],
  [2, 2.5, '125%', '—'],
])('compares %d with %d', async (past, current, percent, difference) => {
  await render(TrendingIndicator, { props: { past, current } })
  const hidden = page.getByText(difference)
  await expect.element(hidden).not.toBeVisible()
  await page.getByText(percent).hover()
  await expect.element(hidden).toBeVisible()
})

it.each([
  [12.5, '12,50 €', 'text-success'],
  ['-0.50', '-0,50 €', 'text-error'],
  [0, '0,00 €', ''],
])('shows the amount %s in the colour of its sign', async (value, text, color) => {
  await render(ColoredCurrency, { props: { value } })
  expect(page.getByText(text).element().className).toBe(color)
})

it('draws a column for each week, which begins on Sunday', async () => {
  const { container } = await render(CalendarGraph, {
    props: {
      startDate: '2024-01-03',
      endDate: '2024-01-13',
      data: [
        { date: '2024-01-07', count: 15 },
        { date: '2024-01-08', count: 16 },
        { date: '2024-01-13', count: '46' },
      ],
    },
  })
  const place = (date: string) => {
    const day = container.querySelector(`[data-date="${date}"]`)!
    return [...['x', 'y', 'fill'].map((name) => day.getAttribute(name)), day.textContent]
  }
  expect(container.querySelector('svg')!.getAttribute('viewBox')).toBe('0 0 68 128')
  expect(place('2024-01-03')).toEqual(['21', '63', '#eee', '03.01.2024 - 0'])
  expect(place('2024-01-07')).toEqual(['35', '21', '#c6e48b', '07.01.2024 - 15'])
  expect(place('2024-01-08')).toEqual(['35', '35', '#7bc96f', '08.01.2024 - 16'])
  expect(place('2024-01-13')).toEqual(['35', '105', '#196127', '13.01.2024 - 46'])
  expect([...container.querySelectorAll('text')].map((it) => it.textContent.trim())).toEqual([
    'Jan',
    'So',
    'Mo',
    'Mi',
    'Fr',
  ])
})
