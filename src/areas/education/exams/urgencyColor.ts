/** How soon the exams must be passed, by the weeks that are left. */
export const urgencyColor = (weeks: number) => (weeks > 12 ? 'success' : weeks > 4 ? 'warning' : 'error')
