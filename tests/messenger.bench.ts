/**
 * The messenger of a large school: how many of 1,000 conversations an arriving message redraws, and for how long no key is
 * answered while 200 messages come within a second, and while somebody is sought among 1,000 contacts.
 */
import { randomUUID } from 'node:crypto'
import { openProgram } from './openProgram'

const { page, ask, grow, measure, close } = await openProgram('messenger')

/** Milliseconds. */
const limit = 50

/** Counts what is drawn anew, by the names of the components. */
const redrawn = await page.evaluateHandle(() => {
  type Root = Element & { __vue_app__: { mixin: (mixin: object) => void } }
  const counts: Record<string, number> = {}
  document.querySelector<Root>('#app')!.__vue_app__.mixin({
    updated(this: { $options: { __name?: string } }) {
      const { __name = '' } = this.$options
      counts[__name] = (counts[__name] ?? 0) + 1
    },
  })
  return counts
})

await page.locator('a[href="/messenger"]').first().click()
const sidebar = page.getByRole('complementary')
const scroller = sidebar.locator('.scroller')
await grow(scroller, 1000)

interface Room {
  id: string
  conversationPartner: { userId: number }
}
const { data: rooms } = await ask<{ data: Room[] }>('GET', '/messenger/rooms?pagination=true&perPage=200')

const arrive = ({ id, conversationPartner: { userId } }: Room) => {
  const createdAt = new Date().toISOString()
  const message = { id: randomUUID(), roomId: id, userId, message: 'Hallo', state: 'arrived', createdAt }
  return fetch(new URL('/local/broadcast', page.url()), {
    method: 'POST',
    headers: { cookie: 'school=bench', 'content-type': 'application/json' },
    body: JSON.stringify({ channel: 'user.1', event: 'ChatMessageCreated', data: { message } }),
  })
}

await sidebar.getByRole('link').first().click()
const field = page.locator('form textarea').first()
await field.click()
await page.waitForTimeout(2000)
await redrawn.evaluate((counts) => Object.keys(counts).forEach((name) => delete counts[name]))
await arrive(rooms[5]!)
await page.waitForTimeout(1000)
const { MessengerRoomRow: rows = 0, MessengerRoom: conversations = 0 } = await redrawn.jsonValue()
console.log(`a message in another room redraws ${rows} of 1,000 rows and ${conversations} conversations`)
if (rows > 1 || conversations) process.exitCode = 1

await measure(
  '200 messages within a second',
  async () => {
    const arrived = Promise.all(rooms.map(arrive))
    await field.pressSequentially('Guten Tag, Frau Meyer', { delay: 50 })
    await arrived
  },
  { limit },
)

const search = sidebar.locator('input')
await search.click()
await grow(scroller, 1000)
await measure('the contacts search', () => search.pressSequentially('Müller', { delay: 100 }), {
  after: () => search.clear(),
  limit,
})
await close()
