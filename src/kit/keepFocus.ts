/** Tab stays in an open dialog: the kit lets it out behind a list or a month, whose entries take the focus in turn. */
export function keepFocus() {
  function keep({ target }: Event) {
    const dialogs = document.querySelectorAll<HTMLElement>('[aria-modal=true] > [tabindex]:not([inert])')
    if ((target as Element).closest('#app')) [...dialogs].at(-1)?.focus()
  }
  // Before `returnFocus` takes what lies behind the dialog for the place one came from.
  document.addEventListener('focusin', keep, true)
}
