import { unanswered } from '@/services/answers'
import { SchoolDataLoader, type SchoolDataKey } from '@/stores/SchoolDataLoader'

/**
 * The lists that a dialog offers: its page may be the first that is opened. Without an answer what was loaded before serves on.
 */
export const loadReferenceData = (...only: SchoolDataKey[]) =>
  SchoolDataLoader.load({ method: 'insert', only }).catch(unanswered)
