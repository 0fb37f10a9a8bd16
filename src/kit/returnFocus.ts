/**
 * When a dialog or a menu goes and takes the focus with it, the control that had it before gets it again. Without this
 * the keyboard would start anew at the top of the page.
 */
export function returnFocus() {
  let visited: Element[] = []
  function visit({ target }: Event) {
    const control = (target as Element).closest('a, button, input, select, textarea, [tabindex]')
    if (control) visited = [...visited.filter((one) => one !== control && one.isConnected), control]
  }
  document.addEventListener('focusin', visit)
  // Safari doesn't focus a button that is clicked.
  document.addEventListener('click', visit, true)

  // The kit puts all that floats into this element, and makes it where there is none.
  const layers = document.createElement('div')
  layers.className = 'v-overlay-container'
  document.body.append(layers)
  new MutationObserver((changes) => {
    const gone = changes.flatMap(({ removedNodes }) => [...removedNodes])
    const isLost =
      document.activeElement === document.body && gone.some((layer) => layer.contains(visited.at(-1) ?? null))
    const before = isLost && visited.findLast((one) => one.getClientRects().length > 0)
    if (before instanceof HTMLElement) before.focus({ preventScroll: true })
  }).observe(layers, { childList: true })
}
