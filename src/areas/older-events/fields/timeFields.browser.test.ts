/*
 * Picks 10:15 as start or end in the rendered time fields, with both times linked and unlinked,
 * and checks which entries are locked.
 */
import { expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import TimeFields from './TimeFields.vue'

const field = (label: string) => page.getByLabelText(label, { exact: true })
const entry = (name: string) => page.getByRole('menuitem', { name, exact: true })

// Linked, the 90 minutes are kept: a start at 10:15 moves the end to 11:45, and a start at 23:00
// is locked as it would run past midnight. Unlinked, the other time stays, and a start at 11:00 is
// locked behind the end at 10:30.
it.each([
  { adaptiveTime: true, picked: 'Start', then: ['10:15', '11:45'], locked: '23:00' },
  { adaptiveTime: true, picked: 'End', then: ['08:45', '10:15'], locked: '00:00' },
  { adaptiveTime: false, picked: 'Start', then: ['10:15', '10:30'], locked: '11:00' },
  { adaptiveTime: false, picked: 'End', then: ['09:00', '10:15'], locked: '08:00' },
])('$picked at 10:15, linked: $adaptiveTime', async ({ adaptiveTime, picked, then, locked }) => {
  const times = { startTime: '09:00', endTime: '10:30' }
  // Hands each update back as a prop, as a parent with v-model would.
  const { rerender } = await render(TimeFields, {
    props: {
      ...times,
      duration: 90,
      adaptiveTime,
      'onUpdate:startTime': (startTime: string) => rerender({ startTime }),
      'onUpdate:endTime': (endTime: string) => rerender({ endTime }),
    },
  })
  await field(picked).click()
  await expect.element(entry(locked)).toHaveAttribute('aria-disabled', 'true')
  await entry('10:00').click()
  await entry('10:15').click()
  await expect.element(field('Start')).toHaveValue(then[0])
  await expect.element(field('End')).toHaveValue(then[1])
})
