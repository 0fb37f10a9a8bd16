const kinds = [
  'abcdefghijklmnopqrstuvwxyz',
  'ABCDEFGHIJKLMNOPQRSTUVWXYZ',
  '0123456789',
  '~!@#$%^&*()_+{}":?><;.,',
]

/** A whole number below the limit, each as likely as the others. */
function random(limit: number): number {
  const most = 2 ** 32 - (2 ** 32 % limit)
  const [number] = crypto.getRandomValues(new Uint32Array(1))
  return number < most ? number % limit : random(limit)
}

export const PasswordGenerator = {
  /** As many characters of each kind as fit evenly, in a random order. */
  generate(length: number): string {
    const characters = Array.from({ length }, (_, index) => {
      const kind = kinds[index % kinds.length]
      return kind[random(kind.length)]
    })
    for (let index = length - 1; index > 0; index--) {
      const other = random(index + 1)
      ;[characters[index], characters[other]] = [characters[other], characters[index]]
    }
    return characters.join('')
  },
}
