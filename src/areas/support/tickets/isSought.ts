/** Whether a topic holds one of the words that are sought. */
export function isSought(topic: string, searchText: string | null): boolean {
  const words = (searchText ?? '').toLowerCase().split(' ').filter(Boolean)
  return !words.length || words.some((word) => topic.toLowerCase().includes(word))
}
