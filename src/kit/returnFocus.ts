const controls = 'a, button, input, select, textarea, [tabindex]'
const isVisible = (one: Element) => one.getClientRects().length > 0
const isBusy = (one: Element) => one.matches(':disabled, [aria-busy=true], [inert] *')
const isFree = (one: Element) => one.matches(controls) && isVisible(one) && !isBusy(one)
const isLost = () => document.activeElement === document.body

/**
 * When a dialog or a menu goes and takes the focus with it, the control that had it before gets it again. Without this the
 * keyboard would start anew at the top of the page. So it is with a control that was disabled or inert for a while.
 */
export function returnFocus() {
  let visited: Element[] = []
  function visit({ target }: Event) {
    const control = (target as Element).closest(controls)
    if (control && isVisible(control))
      visited = [...visited.filter((one) => one !== control && one.isConnected), control]
  }
  document.addEventListener('focusin', (event) => event.target === document.activeElement && visit(event))
  // Safari doesn't focus a button that is clicked. Enter in a field clicks one, too, and the cursor stays in the field.
  document.addEventListener('click', (event) => event.detail && visit(event), true)

  async function restore() {
    const before = visited.findLast(isVisible)
    const beside: (Element | null)[] = []
    for (let one = before; one; one = one.parentElement ?? undefined)
      beside.push(one.nextElementSibling, one.previousElementSibling)
    // What was asked about is under way, and may take the control along, as the row that is deleted, or leave it disabled.
    for (let tries = 200; tries && isLost() && before?.isConnected && isBusy(before); tries--)
      await new Promise((resolve) => setTimeout(resolve, 50))
    for (const one of [before, ...beside]) {
      if (!isLost()) return
      const next = one?.isConnected && [one, ...one.querySelectorAll(controls)].find(isFree)
      if (next instanceof HTMLElement) next.focus({ preventScroll: true })
    }
  }

  // The kit puts all that floats into this element, and makes it where there is none.
  const layers = document.createElement('div')
  layers.className = 'v-overlay-container'
  document.body.append(layers)
  new MutationObserver(() => isLost() && visited.at(-1)?.isConnected === false && void restore()).observe(
    layers,
    { childList: true },
  )

  // A button that waits for its work, such as the one to the next page, is there for the next press too.
  new MutationObserver((changes) => {
    const last = visited.at(-1)
    if (!(last instanceof HTMLElement) || !isLost() || !isFree(last)) return
    if (changes.some(({ target }) => target.contains(last))) last.focus({ preventScroll: true })
  }).observe(document.body, { subtree: true, attributeFilter: ['disabled', 'inert'] })
}
