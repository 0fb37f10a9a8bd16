/*
 * Applies the directive to a paragraph with two texts around a line break, and checks the links,
 * the inert rest and the text after updates.
 */
import { expect, test } from 'vitest'
import { render } from 'vitest-browser-vue'
import { defineComponent, h, withDirectives } from 'vue'
import { vLinkified } from './vLinkified'

const Message = defineComponent({
  props: { text: { type: String, required: true }, time: { type: String, required: true } },
  setup: (props) => () => withDirectives(h('p', [props.text, h('br'), props.time]), [[vLinkified]]),
})

test('addresses in foreign text become links, and nothing else in it comes alive', async () => {
  const text =
    'See https://example.com/a?b=1 or example.org, not javascript:alert(1) <img src=x onerror=alert(1)>'
  const { container, rerender } = await render(Message, { props: { text, time: '10:00' } })
  const links = () => [...container.querySelectorAll('a')]

  // 'example.org' names no scheme and gets http. The href property gives the resolved address,
  // hence the slash at the end.
  expect(links().map(({ href }) => href)).toEqual(['https://example.com/a?b=1', 'http://example.org/'])
  expect(links()[0]).toMatchObject({ target: '_blank', rel: 'noopener noreferrer' })
  expect(container.querySelector('img')).toBeNull()
  expect(container.textContent).toBe(`${text}10:00`)

  // Only the time changes, so Vue leaves the first text alone. Undoing its links and making them
  // again must neither lose nor double a word.
  await rerender({ text, time: '10:01' })
  expect(container.textContent).toBe(`${text}10:01`)
  await rerender({ text: 'Now https://example.net', time: '10:02' })
  expect(container.textContent).toBe('Now https://example.net10:02')
  expect(links().map(({ href }) => href)).toEqual(['https://example.net/'])
})
