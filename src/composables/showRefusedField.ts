import { nextTick } from 'vue'

/** After a refusal: the field that it names may stand far above the button, and on a phone out of sight. */
export async function showRefusedField() {
  await nextTick()
  const fields = document.querySelectorAll<HTMLElement>('.v-input--error')
  const titles = document.querySelectorAll<HTMLElement>('.v-stepper-item--error')
  const isShown = (element: HTMLElement) => element.offsetParent !== null
  ;[...fields, ...titles].find(isShown)?.scrollIntoView({ block: 'center' })
}
