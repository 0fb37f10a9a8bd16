import DOMPurify from 'dompurify'
import { marked } from 'marked'

/** HTML of a markdown text, without anything that could run. */
export function htmlFromMarkdown(text: string | null | undefined): string {
  return DOMPurify.sanitize(marked.parse(text ?? '', { async: false }))
}

/** The same for a title: only marks within the line count, so that "1. Step" is no list. */
export function inlineHtmlFromMarkdown(text: string | null | undefined): string {
  return DOMPurify.sanitize(marked.parseInline(text ?? '', { async: false }))
}

/** HTML that others have written, without what could run or restyle the program. Its links open beside it. */
export function cleanHtml(text: string | null | undefined): string {
  const body = DOMPurify.sanitize(text ?? '', {
    USE_PROFILES: { html: true },
    FORBID_TAGS: ['style'],
    RETURN_DOM: true,
  })
  for (const link of body?.querySelectorAll('a') ?? [])
    Object.assign(link, { target: '_blank', rel: 'noopener noreferrer' })
  return body?.innerHTML ?? ''
}
