/** The kit's name of a colour that records name as "warning darken-2". */
export function kitColor(name: string): string {
  return name.trim().replace(/\s+/g, '-')
}
