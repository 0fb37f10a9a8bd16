import DOMPurify from 'dompurify'
import { marked } from 'marked'

/** HTML that others have written, without what could run, restyle the program or ask for a password. Its links open beside it. */
export function cleanHtml(text: string | null | undefined): string {
  const body = DOMPurify.sanitize(text ?? '', {
    USE_PROFILES: { html: true },
    FORBID_TAGS: ['style', 'form', 'input', 'textarea', 'select', 'button'],
    RETURN_DOM: true,
  })
  for (const link of body?.querySelectorAll('a') ?? [])
    Object.assign(link, { target: '_blank', rel: 'noopener noreferrer' })
  return body?.innerHTML ?? ''
}

/** The same of a markdown text. */
export const htmlFromMarkdown = (text: string | null | undefined) =>
  cleanHtml(marked.parse(text ?? '', { async: false }))

/** The same for a title: only marks within the line count, so that "1. Step" is no list. */
export const inlineHtmlFromMarkdown = (text: string | null | undefined) =>
  cleanHtml(marked.parseInline(text ?? '', { async: false }))
