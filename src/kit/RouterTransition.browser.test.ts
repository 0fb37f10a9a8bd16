import { expect, test } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { defineComponent, h } from 'vue'
import { createMemoryHistory, createRouter, useRoute } from 'vue-router'
import RouterTransition from './RouterTransition.vue'

/** A page that reads its address once, as most do, and counts how often it was made. */
function pageOf(name: string, made: string[]) {
  return defineComponent(() => {
    const text = `${name} ${String(useRoute().params[name])}`
    made.push(text)
    return () => h('section', [h('h1', text), h(RouterTransition)])
  })
}

test('a page is made anew for another id, and stays for another query or another page inside it', async () => {
  const made: string[] = []
  const routes = [
    {
      path: '/students/:student',
      component: pageOf('student', made),
      children: [{ path: 'notes/:note', component: pageOf('note', made) }],
    },
    { path: '/rooms/:room', component: pageOf('room', made), meta: { staysForOtherIds: true } },
  ]
  const router = createRouter({ history: createMemoryHistory(), routes })
  await router.push('/students/1')
  await render(RouterTransition, { global: { plugins: [router] } })

  for (const [address, shown, makes] of [
    ['/students/2?page=1', 'student 2', ['student 2']],
    ['/students/2?page=2', 'student 2', []],
    ['/students/2/notes/1', 'note 1', ['note 1']],
    ['/students/2/notes/3', 'note 3', ['note 3']],
    ['/students/4/notes/3', 'student 4', ['student 4', 'note 3']],
    ['/rooms/1', 'room 1', ['room 1']],
    ['/rooms/2', 'room 1', []],
  ] as const) {
    made.length = 0
    await router.push(address)
    await expect.element(page.getByText(shown, { exact: true })).toBeVisible()
    expect(made, address).toEqual(makes)
  }
  router.go(-2)
  await expect.element(page.getByText('student 4')).toBeVisible()
})
