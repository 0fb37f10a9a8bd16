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
    // A release that the window didn't notice shows when the mouse comes back.
    const moved = (event: MouseEvent) => (event.buttons & 1 ? move(event) : end(event))
    window.addEventListener('mousemove', moved, { signal })
    window.addEventListener('mouseup', end, { signal })
  }
}
