/** Nothing, nothing but blanks and an empty list are no answer. */
const isFilled = (value: unknown) =>
  typeof value === 'string' ? value.trim() !== '' : Array.isArray(value) ? value.length > 0 : Boolean(value)

interface Option {
  id: number | string | null
  disabled?: boolean
}

/**
 * The rules of a field: a required one must be filled, and of options that are shown but can't be booked none may be chosen.
 * A broken rule colours the field and has no text of its own.
 */
export function checks(required: boolean, options: readonly Option[] = []) {
  const isBarred = (value: unknown) =>
    [value].flat().some((id) => options.some((option) => option.id === id && option.disabled))
  return [(value: unknown) => (!required || isFilled(value)) && !isBarred(value)]
}
