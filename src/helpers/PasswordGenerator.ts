const kinds = [
  'abcdefghijklmnopqrstuvwxyz',
  'ABCDEFGHIJKLMNOPQRSTUVWXYZ',
  '0123456789',
  '~!@#$%^&*()_+{}":?><;.,',
]

/** A whole number below the limit, each as likely as the others. */
function random(limit: number): number {
  const most = 2 ** 32 - (2 ** 32 % limit)
  const [number = most] = crypto.getRandomValues(new Uint32Array(1))
  return number < most ? number % limit : random(limit)
}

/** Letters and digits that can be read out loud, as the outside learning platform wants them. */
const readable = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789'

export const PasswordGenerator = {
  /** Eight characters, each as likely as the others. */
  readable: () => Array.from({ length: 8 }, () => readable.charAt(random(readable.length))).join(''),
  /** As many characters of each kind as fit evenly, in a random order. */
  generate(length: number): string {
    const characters = Array.from({ length }, (_, index) => {
      const kind = kinds[index % kinds.length] ?? ''
      return kind.charAt(random(kind.length))
    })
    for (let left = length; left > 0; left--) characters.push(...characters.splice(random(left), 1))
    return characters.join('')
  },
}
