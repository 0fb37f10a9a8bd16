const lists = ['licenses', 'teachers', 'createdAtDates']

/** The filters that a link asks for, such as `activityStatus(active);licenses(1,2);noBalance;`. Of two the later holds. */
export function addressFilters(query: string): [name: string, value: string | string[] | true][] {
  return query
    .split(';')
    .filter(Boolean)
    .map((piece) => {
      const [name = '', inner = ''] = piece.split('(')
      const value = inner.replace(')', '')
      if (value.includes(',')) return [name, value.split(',')]
      if (lists.includes(name)) return [name, value ? [value] : []]
      return [name, value || true]
    })
}
