/** What people have typed in as a link, or nothing when it would run a script in place of opening a page. */
export const webAddress = (text: string | null | undefined) =>
  text && /^https?:\/\//i.test(text) ? text : undefined
