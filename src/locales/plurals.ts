/** The form of a text "zero | one | more" or "one | other" that fits a count. */
export function pluralForm(language: string, count: number, forms: readonly string[]): string {
  const wanted =
    language === 'ru' ? russian(Math.abs(count), forms.length) : standard(Math.abs(count), forms.length)
  return forms[wanted] ?? forms.at(-1) ?? ''
}

function standard(count: number, forms: number) {
  if (forms === 2) return count === 1 ? 0 : 1
  return Math.min(count, 2)
}

/** Forms: zero, one, other, or zero, one, few, many. The numbers 11 to 19 count as many, also at the end of 111. */
function russian(count: number, forms: number) {
  if (count === 0) return 0
  const isTeen = count % 100 > 10 && count % 100 < 20
  const last = count % 10
  if (!isTeen && last === 1) return 1
  if (forms < 4) return 2
  return !isTeen && last >= 2 && last <= 4 ? 2 : 3
}
