import { expect, test } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { createMemoryHistory, createRouter } from 'vue-router'
import { ChatRoom } from '@/entities'
import { t } from '@/locales/I18n'
import MessengerNotifications from './MessengerNotifications.vue'

// No page shows this yet.
test('unread messages are counted, and their conversations listed', async () => {
  ChatRoom.create([
    { id: 'a', title: 'Ada', unSeenMessagesCount: 2 },
    { id: 'b', title: 'Ben', unSeenMessagesCount: 0 },
    { id: 'c', title: 'Cem', unSeenMessagesCount: 3 },
  ])
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [{ path: '/', name: 'messenger', component: {} }],
  })
  await render(MessengerNotifications, { global: { plugins: [router] } })
  await page.getByRole('button', { name: `${t('label.unseen_messages')}: 5` }).click()
  expect(page.getByRole('link').elements()).toHaveLength(2)
  await page.getByRole('link', { name: /Cem/ }).click()
  await expect.poll(() => router.currentRoute.value.query.r).toBe('c')
})
