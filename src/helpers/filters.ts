/** One filter in force, as its chip says it. */
export interface AppliedFilter<Filters extends object = object> {
  key: keyof Filters & string
  /** Of several values of a filter, the one that the chip stands for. */
  id?: number | string
  text: string
}

/** The filters without the one that a chip stands for. */
export function withoutFilter<Filters extends object>(
  filters: Filters,
  { key, id }: Pick<AppliedFilter<Filters>, 'key' | 'id'>,
): Filters {
  const values = filters[key]
  const rest =
    Array.isArray(values) && id !== undefined ? (values as unknown[]).filter((one) => one !== id) : undefined
  return { ...filters, [key]: rest }
}

/** What was filled in. */
export function filledIn<Filters extends object>(filters: Filters): Filters {
  const isFilled = (value: unknown) => (Array.isArray(value) ? value.length > 0 : value || value === 0)
  return Object.fromEntries(Object.entries(filters).filter(([, value]) => isFilled(value))) as Filters
}
