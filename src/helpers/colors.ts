/** The kit's name of a colour that records name as "warning darken-2". */
export function kitColor(name: string): string {
  return name.trim().replace(/\s+/g, '-')
}

/** Red, green and blue of "#rrggbb" or "#rgb"; nothing for what is no such colour. */
function channelsOf(color: string | null | undefined): [number, number, number] | undefined {
  const [, digits] = /^#?([\da-f]{3}|[\da-f]{6})$/i.exec(color ?? '') ?? []
  const pairs = digits?.length === 3 ? [...digits].map((digit) => digit + digit) : digits?.match(/../g)
  return pairs?.map((pair) => parseInt(pair, 16)) as [number, number, number] | undefined
}

/** The text colour that can be read on a background. */
export function invertColor(background: string | null | undefined): string {
  const [red, green, blue] = channelsOf(background) ?? [0, 0, 0]
  return 0.299 * red + 0.587 * green + 0.114 * blue > 186 ? '#000000' : '#FFFFFF'
}

/** The same hue and saturation, so many times as light. */
export function lighten(color: string, times: number): string {
  const channels = channelsOf(color)
  if (!channels) return color
  const [dark, bright] = [Math.min(...channels) / 255, Math.max(...channels) / 255]
  const lightness = (dark + bright) / 2
  const lighter = Math.min(lightness * times, 1)
  const room = (light: number) => 1 - Math.abs(2 * light - 1)
  const stretch = room(lightness) ? room(lighter) / room(lightness) : 0
  const hex = (channel: number) =>
    Math.round(255 * (lighter + (channel / 255 - lightness) * stretch))
      .toString(16)
      .padStart(2, '0')
  return `#${channels.map(hex).join('')}`
}
