import { storage } from '@/helpers/storage'
const key = 'legacyStudentDirectoryPreferred'

/** Whether this administrator would rather have the paged list than the directory. */
export const legacyPreference = {
  get: () => storage.flag(key),
  set: (isPreferred: boolean) => storage.set(key, isPreferred),
}
