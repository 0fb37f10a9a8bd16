import { find } from 'linkifyjs'
import type { Directive } from 'vue'

/** Turns web addresses in foreign text into links. It works on text alone, so no markup in it can come alive. */
function linkify(element: HTMLElement) {
  const walker = document.createTreeWalker(element, NodeFilter.SHOW_TEXT)
  const texts: Text[] = []
  while (walker.nextNode()) texts.push(walker.currentNode as Text)
  for (const text of texts) {
    if (text.parentElement?.closest('a')) continue
    for (const { href, start, end } of find(text.data, 'url').reverse()) {
      if (!/^https?:/i.test(href)) continue
      const address = text.splitText(start)
      address.splitText(end - start)
      const link = Object.assign(document.createElement('a'), {
        href,
        target: '_blank',
        rel: 'noopener noreferrer',
      })
      address.replaceWith(link)
      link.append(address)
    }
  }
}

export const vLinkified: Directive<HTMLElement> = { mounted: linkify, updated: linkify }
