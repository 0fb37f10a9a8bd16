import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { h, ref } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import pictureOfB from '@/assets/licenses/B.svg'
import pictureOfBE from '@/assets/licenses/BE.svg'
import { t } from '@/locales/I18n'
import AttachmentPreview from './AttachmentPreview.vue'
import CheckableAvatar from './CheckableAvatar.vue'
import EmptyBox from './EmptyBox.vue'
import LicenseIcon from './LicenseIcon.vue'
import ItemCard from './page/ItemCard.vue'
import UploadBtn from './UploadBtn.vue'
import UserAvatar from './UserAvatar.vue'

const dot = 'data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" width="900" height="9"/>'

it.each([null, ''])('draws a person without a picture (%j) always alike', async (path) => {
  const pictures = await Promise.all(
    ['Mia Müller', 'Mia Müller', 'Ben Schulz'].map(async (alt) => {
      const { container } = await render(UserAvatar, { props: { path, alt } })
      return (container.firstElementChild as HTMLElement).outerHTML
    }),
  )
  expect(pictures[0]).toBe(pictures[1])
  expect(pictures[0]).not.toBe(pictures[2])
  const ben = page.getByRole('img', { name: 'Ben Schulz' }).element()
  expect(getComputedStyle(ben, '::before').content).toBe('"BS"')
})

it.each([
  ['BE', pictureOfBE],
  ['B197', pictureOfB],
])('shows a picture for the class %s', async (icon, picture) => {
  await render(LicenseIcon, { props: { name: 'Klasse', icon, noLabel: true, row: true, height: 44 } })
  const image = page.getByRole('img', { name: 'Klasse' })
  await expect.element(image).toHaveAttribute('src', picture)
  await expect.poll(() => image.element().getBoundingClientRect().height).toBeCloseTo(28.6, 1)
})

it('says that there is nothing, in its own words or in those of the screen', async () => {
  await render(EmptyBox)
  await expect.element(page.getByRole('img', { name: 'No items' })).toBeVisible()
  await expect.element(page.getByText('No items')).toBeVisible()
  await render(EmptyBox, { props: { text: 'Heute fährt niemand.' } })
  await expect.element(page.getByText('Heute fährt niemand.')).toBeVisible()
})

it('ticks a person without opening the row', async () => {
  const open = vi.fn()
  const check = vi.fn()
  await render(() =>
    h(ItemCard, { onClick: open }, () => h(CheckableAvatar, { name: 'Mia Müller', onCheckItem: check })),
  )
  const box = page.getByRole('checkbox', { name: 'Mia Müller' })
  const opacity = () => getComputedStyle(box.element().closest('.v-selection-control')!).opacity
  await userEvent.unhover(page.elementLocator(document.body))
  await expect.poll(opacity).toBe('0')
  await box.click()
  await expect.poll(opacity).toBe('1')
  expect(check.mock.calls).toEqual([[true]])
  expect(open).not.toHaveBeenCalled()
})

it('takes pictures alone, and gives them back', async () => {
  const picked = ref<File | null>(null)
  const { container } = await render(() =>
    h(
      UploadBtn,
      {
        stored: 'stored.png',
        modelValue: picked.value,
        'onUpdate:modelValue': (file) => (picked.value = file),
      },
      { default: ({ path }: { path: string }) => path },
    ),
  )
  const upload = (name: string, ...parts: BlobPart[]) =>
    userEvent.upload(container.querySelector('input')!, new File(parts, name, { type: 'image/png' }))
  for (const [name, ...parts] of [['leer.png'], ['brief.png', '%PDF']] as const) {
    await upload(name, ...parts)
    await expect.element(page.getByRole('alert')).toHaveTextContent(name)
  }
  expect(picked.value).toBeNull()

  const canvas = new OffscreenCanvas(1, 1)
  canvas.getContext('2d')
  const picture = await canvas.convertToBlob()
  for (const name of ['ich.png', 'ich.png']) {
    await upload(name, picture)
    await expect.element(page.getByText(/^blob:/)).toBeVisible()
    await expect.element(page.getByRole('alert')).not.toBeInTheDocument()
    await page.getByRole('button', { name: t('btn.delete') }).click()
    await expect.element(page.getByText('stored.png')).toBeVisible()
    expect(picked.value).toBeNull()
  }
})

it('shows initials in place of a picture that does not load', async () => {
  await render(UserAvatar, { props: { path: 'data:image/png;base64,eA==', alt: 'Ben Schulz' } })
  await expect.element(page.getByRole('img', { name: 'Ben Schulz' })).toHaveAttribute('data-initials', 'BS')
})

it.each([
  ['patch-notes', 400],
  ['support', 800],
])('enlarges an attachment on the page %s', async (name, large) => {
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [{ path: '/', name, component: {} }],
  })
  await router.push('/')
  await render(
    () => h('div', { style: 'width: 800px' }, h(AttachmentPreview, { url: dot, mime: 'image/svg' })),
    {
      global: { plugins: [router] },
    },
  )
  const picture = page.getByRole('button', { name: 'Preview' })
  for (const width of [large, 300]) {
    await picture.click()
    await expect.poll(() => picture.element().getBoundingClientRect().width).toBe(width)
  }
})
