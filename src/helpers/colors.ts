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

/** Of black and white the text colour with more contrast to a background. */
export function invertColor(background: string | null | undefined): string {
  const [red, green, blue] = (channelsOf(background) ?? [0, 0, 0]).map((channel) => {
    const share = channel / 255
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4
  }) as [number, number, number]
  const luminance = 0.2126 * red + 0.7152 * green + 0.0722 * blue
  // Here both contrasts are the same.
  return luminance > Math.sqrt(1.05 * 0.05) - 0.05 ? '#000000' : '#FFFFFF'
}

const hex = (channels: readonly number[]) =>
  `#${channels.map((channel) => Math.round(channel).toString(16).padStart(2, '0')).join('')}`

/** The colour as it looks on white when so much of it covers the white. */
export function tint(color: string, share: number): string {
  const channels = channelsOf(color)
  return channels ? hex(channels.map((channel) => 255 - (255 - channel) * share)) : color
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
  return hex(channels.map((channel) => 255 * (lighter + (channel / 255 - lightness) * stretch)))
}

/** A full colour is for what somebody must do; other meanings are a tint. This is the variant of a chip. */
export const emphasis = (color?: string) => (color === 'error' ? 'flat' : 'tonal')

/** The same for a `tag`. */
export const fill = (color = 'grey') => (color === 'error' ? 'bg-error' : `tint-${color}`)
