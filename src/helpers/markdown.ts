import DOMPurify from 'dompurify'
import { marked } from 'marked'

/** HTML of a markdown text, without anything that could run. */
export function htmlFromMarkdown(text: string | null | undefined): string {
  return DOMPurify.sanitize(marked.parse(text ?? '', { async: false }))
}
