import { ServiceError } from '@/services/answers'
import { SchoolDataLoader, type SchoolDataKey } from '@/stores/SchoolDataLoader'

/** The lists that a dialog offers: its page may be the first that is opened. */
export async function loadReferenceData(...only: SchoolDataKey[]) {
  try {
    await SchoolDataLoader.load({ method: 'insert', only })
  } catch (error) {
    // What was loaded before serves on.
    if (!(error instanceof ServiceError)) throw error
  }
}
