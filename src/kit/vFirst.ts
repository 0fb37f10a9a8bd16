import type { ObjectDirective } from 'vue'

/**
 * Marks the field in which one begins to type when a dialog opens: `v-first`, or `v-first="whether"`. The kit's `autofocus`
 * comes late, and takes the focus from whoever is in another field by then.
 */
export const vFirst: ObjectDirective<HTMLElement, boolean | undefined> = {
  mounted(element, { value = true }) {
    const dialog = element.closest('.v-overlay__content')
    if (value && dialog) begin()

    function begin() {
      // For its first moments a dialog is there, but hidden.
      if (getComputedStyle(element).visibility === 'hidden') return void requestAnimationFrame(begin)
      // What follows is within the dialog, or in one above it.
      const { activeElement } = document
      const isTaken = dialog!.compareDocumentPosition(activeElement!) & Node.DOCUMENT_POSITION_FOLLOWING
      if (!isTaken) element.querySelector<HTMLElement>('input, textarea')?.focus()
    }
  },
}
