import { ref, shallowReactive } from 'vue'
import { ownTexts } from './own'
import { pluralForm } from './plurals'

/** A catalogue as the service sends it: groups in groups, with texts at the ends. */
export interface Catalogue {
  [name: string]: Catalogue | string
}
export type Values = Record<string, string | number | null | undefined>

/** The built-in English texts, which serve the keys that the current language lacks. */
const fallback = 'dev'
let fallbackLoads: Promise<void> | undefined

const language = ref('de')
const catalogues = shallowReactive(new Map<string, Map<string, string>>())

function flatten(catalogue: Catalogue, into: Map<string, string>, prefix = '') {
  for (const [name, member] of Object.entries(catalogue)) {
    if (typeof member === 'string') into.set(prefix + name, member)
    else if (member) flatten(member, into, `${prefix}${name}.`)
  }
}

function lookup(key: string) {
  for (const code of [language.value, fallback]) {
    const text = catalogues.get(code)?.get(key)
    if (text !== undefined) return { code, text }
  }
  if (catalogues.has(fallback)) return undefined
  // Screens show the text by themselves when it has come.
  void loadFallback()
  return { code: fallback, text: '' }
}

function fill(text: string, values: Values) {
  return text.replace(/\{(\w+)\}/g, (_, name: string) => String(values[name] ?? ''))
}

export const I18n = {
  get language() {
    return language.value
  },
  set language(code: string) {
    language.value = code
  },
  /** Replaces the whole catalogue of a language. What a later part says for a key wins. */
  install(code: string, ...parts: (Catalogue | null | undefined)[]) {
    const texts = new Map<string, string>()
    for (const part of parts) flatten(part ?? {}, texts)
    catalogues.set(code, texts)
  },
}

/** They come with the first key that finds no text, and with the frame: the sign-in page does without. */
export function loadFallback(): Promise<void> {
  return (fallbackLoads ??= import('./en').then(
    ({ EnglishMessages }) => I18n.install(fallback, ownTexts.en, EnglishMessages),
    (error: unknown) => {
      console.error(error)
      fallbackLoads = undefined
    },
  ))
}

/**
 * The text of a key in the interface language; screens that show it follow a change of language. A key without any text
 * shows as itself. A "|" in the text stays: only `tCount` reads it as plural forms.
 */
export function t(key: string, values: Values = {}): string {
  return fill(lookup(key)?.text ?? key, values)
}

/** The plural form that fits the count, which the text may name as `{count}` or `{n}`. */
export function tCount(key: string, count: number, values: Values = {}): string {
  const found = lookup(key)
  if (!found) return key
  const forms = found.text.split('|').map((form) => form.trim())
  return fill(pluralForm(found.code, count, forms), { count, n: count, ...values })
}

/** Whether the current language itself has the text; the English fallback does not count. */
export function hasText(key: string): boolean {
  return catalogues.get(language.value)?.has(key) ?? false
}
