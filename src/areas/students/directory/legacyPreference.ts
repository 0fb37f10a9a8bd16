const key = 'legacyStudentDirectoryPreferred'

/** Whether this administrator would rather have the paged list than the directory. */
export const legacyPreference = {
  get: () => localStorage.getItem(key) === 'true',
  set: (isPreferred: boolean) => localStorage.setItem(key, String(isPreferred)),
}
