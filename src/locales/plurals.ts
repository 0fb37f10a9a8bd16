/**
 * The form of a text that fits a count. Texts hold "one | other" or "zero | one | more"; Russian and Romanian ones may tell
 * few from many: "zero | one | few | many".
 */
export function pluralForm(language: string, count: number, forms: readonly string[]): string {
  const choose = { ru: russian, ro: romanian }[language] ?? standard
  return forms[choose(Math.abs(count), forms.length)] ?? forms.at(-1) ?? ''
}

function standard(count: number, forms: number) {
  if (forms === 2) return count === 1 ? 0 : 1
  return Math.min(count, 2)
}

/** The numbers 11 to 19 count as many, also at the end of 111. */
function russian(count: number, forms: number) {
  if (count === 0) return 0
  const isTeen = count % 100 > 10 && count % 100 < 20
  const last = count % 10
  if (!isTeen && last === 1) return 1
  if (forms < 4) return 2
  return !isTeen && last >= 2 && last <= 4 ? 2 : 3
}

/** Behind 20 to 100 stands "de", behind 101 to 119 none, and so on. */
function romanian(count: number, forms: number) {
  const isMany = count > 19 && (count % 100 > 19 || count % 100 === 0)
  return forms === 4 && isMany ? 3 : standard(count, forms)
}
