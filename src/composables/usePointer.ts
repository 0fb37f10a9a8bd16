import { onScopeDispose } from 'vue'

interface Gesture {
  move: (event: MouseEvent) => void
  release: (event: MouseEvent) => void
}

/**
 * Follows the mouse over the whole window until its button is up again. Fingers cause none of these events but those of a
 * click, so they scroll and swipe as everywhere.
 */
export function usePointer() {
  let following = new AbortController()
  onScopeDispose(() => following.abort())

  return ({ move, release }: Gesture) => {
    following.abort()
    following = new AbortController()
    const { signal } = following
    function end(event: MouseEvent) {
      following.abort()
      release(event)
    }
    let last: MouseEvent | undefined
    function moved(event: MouseEvent) {
      last = event
      // A release that the window didn't notice shows when the mouse comes back.
      if (event.buttons & 1) move(event)
      else end(event)
    }
    window.addEventListener('mousemove', moved, { signal })
    // The wheel moves the page under a mouse that rests.
    window.addEventListener('scroll', () => last && move(last), { signal, capture: true })
    window.addEventListener('mouseup', end, { signal })
  }
}
