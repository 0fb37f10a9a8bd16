/** Letters that are no others with a mark. */
const letters: Record<string, string> = { ß: 'ss', ı: 'i', ł: 'l', ø: 'o', đ: 'd', æ: 'ae', œ: 'oe' }

const plain = (text: string) =>
  text
    .toLowerCase()
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .replace(/[ßıłøđæœ]/g, (letter) => letters[letter]!)

/** What a text is found by: "Krüger" by "kruger" and by "krueger". */
export const searchable = (text: string) =>
  `${plain(text)} ${plain(text.normalize('NFD').replace(/\u0308/g, 'e'))}`

/** Tells of what is searchable whether all words that were typed are in it, in any order. */
export function finder(typed: string) {
  const words = plain(typed).split(/\s+/)
  return (text: string) => words.every((word) => text.includes(word))
}
