import { find } from 'linkifyjs'
import type { Directive } from 'vue'

/** For each element, how its texts become what the page wrote there. */
const originals = new WeakMap<HTMLElement, () => void>()

/** Turns web addresses in foreign text into links. It works on text alone, so no markup in it can come alive. */
function linkify(element: HTMLElement) {
  const walker = document.createTreeWalker(element, NodeFilter.SHOW_TEXT)
  const texts: Text[] = []
  while (walker.nextNode()) texts.push(walker.currentNode as Text)
  const undo = texts.filter((text) => !text.parentElement?.closest('a')).map(linkifyText)
  originals.set(element, () => undo.forEach((restore) => restore()))
}

function linkifyText(text: Text) {
  const original = text.data
  const added: ChildNode[] = []
  for (const { href, start, end } of find(original, 'url').reverse()) {
    if (!/^https?:/i.test(href)) continue
    const address = text.splitText(start)
    const rest = address.splitText(end - start)
    const link = Object.assign(document.createElement('a'), {
      href,
      target: '_blank',
      rel: 'noopener noreferrer',
    })
    address.replaceWith(link)
    link.append(address)
    added.push(link, rest)
  }
  return () => {
    if (!added.length) return
    added.forEach((node) => node.remove())
    text.data = original
  }
}

export const vLinkified: Directive<HTMLElement> = {
  mounted: linkify,
  // The framework writes into the text that it knows; links beside it would stay and show the old words again.
  beforeUpdate: (element) => originals.get(element)?.(),
  updated: linkify,
}
