import { expect, test } from 'vitest'
import { plainText } from './plainText'

test.each([
  [
    '<p>Guten Tag,</p><p>das <b>geht</b> &amp; hilft.<br>Ihr Team</p>',
    'Guten Tag, das geht & hilft. Ihr Team',
  ],
  ['<script>alert(1)</script>Hallo <img src=x onerror="alert(1)">', 'Hallo'],
  ['a &lt;b&gt; c', 'a <b> c'],
  [undefined, ''],
])('%s', (html, text) => {
  expect(plainText(html)).toBe(text)
})
