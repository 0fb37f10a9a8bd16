/**
 * When a dialog or a menu goes and takes the focus with it, the control that had it before gets it again. Without this
 * the keyboard would start anew at the top of the page.
 */
export function returnFocus() {
  let visited: Element[] = []
  document.addEventListener('focusin', ({ target }) => {
    visited = [...visited.filter((one) => one !== target && one.isConnected), target as Element]
  })

  // The kit puts all that floats into this element, and makes it where there is none.
  const layers = document.createElement('div')
  layers.className = 'v-overlay-container'
  document.body.append(layers)
  new MutationObserver((changes) => {
    const gone = changes.flatMap(({ removedNodes }) => [...removedNodes])
    const isLost =
      document.activeElement === document.body && gone.some((layer) => layer.contains(visited.at(-1) ?? null))
    const before = isLost && visited.findLast((one) => one.isConnected && one.checkVisibility())
    if (before instanceof HTMLElement) before.focus({ preventScroll: true })
  }).observe(layers, { childList: true })
}
