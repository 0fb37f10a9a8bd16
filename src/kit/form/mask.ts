/** Puts characters into a mask: each "#" takes the next one, everything else stands for itself once more follow. */
export function applyMask(text: string, mask: string, alphanumeric = false): string {
  const kept = [...text.replace(alphanumeric ? /[^0-9a-z]/gi : /\D/g, '')]
  let result = ''
  for (const place of mask) {
    if (!kept.length) break
    result += place === '#' ? kept.shift() : place
  }
  return result
}
