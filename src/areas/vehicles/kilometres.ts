/** "18200 Km"; none were recorded where there is no figure. */
export const kilometres = (count: number | null | undefined) => `${count ?? 0} Km`
