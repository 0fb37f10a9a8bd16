/*
 * Mounts two table captions over one shared record of sort orders, clicks through them and
 * compares the whole record after each click.
 */
import { expect, test } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { defineComponent, h, reactive } from 'vue'
import TableTh from './TableTh.vue'

test('a caption turns from unsorted to up, down and back, and the others give way', async () => {
  // An emitted undefined is stored as null, so unsorted has one form and equals the nulls in the
  // steps.
  const orders = reactive<Record<string, 'asc' | 'desc' | null>>({ Fahrzeug: null, Kilometer: null })
  const Captions = defineComponent(
    () => () =>
      Object.keys(orders).map((name) =>
        h(
          TableTh,
          {
            name,
            modelValue: orders[name],
            'onUpdate:modelValue': (order) => (orders[name] = order ?? null),
          },
          () => name,
        ),
      ),
  )
  await render(() => h('table', h('tr', h(Captions))))
  // Each step goes on from the one before. A handler writes only its own caption's order, so in
  // the second step Fahrzeug itself has to emit its reset.
  const steps: [string, object][] = [
    ['Fahrzeug', { Fahrzeug: 'asc', Kilometer: null }],
    ['Kilometer', { Fahrzeug: null, Kilometer: 'asc' }],
    ['Kilometer', { Fahrzeug: null, Kilometer: 'desc' }],
    ['Kilometer', { Fahrzeug: null, Kilometer: null }],
  ]
  for (const [name, expected] of steps) {
    await page.getByRole('button', { name }).click()
    expect(orders).toEqual(expected)
  }
})
