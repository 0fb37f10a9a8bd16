import { test } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
test('order', async () => {
  const { default: G } = await import('./ScratchGallery.vue')
  render(G)
  console.log(document.compatMode, innerWidth, innerHeight)
  await page.getByRole('button', { name: 'Dialog' }).click()
  await new Promise((r) => setTimeout(r, 500))
  const c = document.querySelector('.v-dialog .v-overlay__content')!
  const s = getComputedStyle(c), o = getComputedStyle(c.parentElement!)
  console.log(c.className, c.getAttribute('style'), s.position, s.margin, s.width, s.inset, '|', o.display, o.alignItems, o.justifyContent, o.position, o.inset, o.width, o.margin)
  const ic = document.querySelector('.v-field__clearable')!
  console.log(ic.parentElement!.className, getComputedStyle(ic.parentElement!).display, getComputedStyle(ic.parentElement!).gridTemplateAreas, getComputedStyle(ic).gridArea)
  const all = [...document.querySelectorAll('style')].map((s) => (s.getAttribute('data-vite-dev-id') ?? '').split('/').pop())
  console.log(all.join(' '))
})
