/** What HTML says, on one line and without its markup. Nothing in it runs or is loaded. */
export function plainText(html: string | null | undefined): string {
  const spaced = (html ?? '').replace(/<(?=br|\/(p|div|li|td|h\d)\b)/gi, ' <')
  const { body } = new DOMParser().parseFromString(spaced, 'text/html')
  for (const hidden of body.querySelectorAll('script, style')) hidden.remove()
  return body.textContent.replace(/\s+/g, ' ').trim()
}
