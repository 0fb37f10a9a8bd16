import { onScopeDispose } from 'vue'
import { useRouter } from 'vue-router'

/** Back shows a page where one left it. The browser knows only windows that scroll, but here pages scroll within the frame. */
export function useScrollPlace() {
  const router = useRouter()
  const tops = new Map<number, number>()
  let position: number = history.state.position
  const pane = () => document.querySelector('.page-content') ?? document.querySelector('#app-content')

  async function returnTo(top: number) {
    const place = position
    let reached = 0
    // What the page shows may have to be loaded first, and a long list grows when its end is in sight.
    for (let frames = 300; frames && place === position; frames--) {
      const now = pane()
      if (!now) return
      const end = now.scrollHeight - now.clientHeight
      const isUserScrolling = Math.abs(now.scrollTop - Math.min(reached, end)) > 1
      if (isUserScrolling) return
      now.scrollTo({ top })
      if (end >= top) return
      reached = end
      await new Promise(requestAnimationFrame)
    }
  }

  onScopeDispose(router.beforeResolve(() => void tops.set(position, pane()?.scrollTop ?? 0)))
  onScopeDispose(
    router.afterEach(async (to, from, failure) => {
      if (failure) return
      position = history.state.position
      if (to.path === from.path) return
      await new Promise(requestAnimationFrame)
      pane()?.scrollTo({ top: 0 })
      if (history.state.forward) await returnTo(tops.get(position) ?? 0)
    }),
  )
}
