import type { InjectionKey } from 'vue'
import type { ExamResults } from '@/services/LicenseEducationProgress'

/** Tells the overview around a licence's page what was set there, so that its card shows it, too. */
export const examResultsChanged: InjectionKey<(licenseId: number, results: ExamResults) => void> =
  Symbol('exam results changed')
