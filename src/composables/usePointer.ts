import { onScopeDispose } from 'vue'

interface Gesture {
  move: (event: MouseEvent) => void
  release: (event: MouseEvent) => void
  /** Escape takes back what has been done: then nothing moves until the release. */
  callOff?: () => void
}

/**
 * Follows the mouse over the whole window until its button is up again. Fingers cause none of these events but those of a
 * click, so they scroll and swipe as everywhere.
 */
export function usePointer() {
  let following = new AbortController()
  onScopeDispose(() => following.abort())

  return ({ move, release, callOff }: Gesture) => {
    following.abort()
    following = new AbortController()
    const { signal } = following
    function end(event: MouseEvent) {
      following.abort()
      release(event)
    }
    let last: MouseEvent | undefined
    let isCalledOff = false
    function follow(event?: MouseEvent) {
      last = event
      if (event && !isCalledOff) move(event)
    }
    function press({ key }: KeyboardEvent) {
      if (key !== 'Escape' || !callOff) return
      isCalledOff = true
      callOff()
    }
    window.addEventListener('keydown', press, { signal })
    // A release that the window didn't notice shows when the mouse comes back.
    window.addEventListener('mousemove', (event) => (event.buttons & 1 ? follow : end)(event), { signal })
    // The wheel moves the page under a mouse that rests.
    window.addEventListener('scroll', () => follow(last), { signal, capture: true })
    window.addEventListener('mouseup', end, { signal })
  }
}
