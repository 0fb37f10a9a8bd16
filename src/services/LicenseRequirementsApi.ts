import type { Sent } from '@/entities'
import type { LicenseRequirement } from '@/entities/LicenseRequirement'
import { ApiClient, needsData } from './http'

type Counts = 'basicTheories' | 'specialTheories' | 'overlands' | 'highways' | 'nights'

export type RequirementRecord = Sent<typeof LicenseRequirement> & { id: number }

/** A template as its form sends it. */
export interface RequirementForm extends Record<Counts | 'instructions' | 'normals', number> {
  /** None for a new one. */
  id: number | null
  active: boolean
  name: string
  licenses: number[]
  requireInstructionPractices: boolean
  requireNormalPractices: boolean
  requireTheoryExam: boolean
  requirePracticeExam: boolean
}

/** What the school asks of the students of a licence, as templates to choose from. */
export const LicenseRequirementsApi = {
  load: () => ApiClient.get<RequirementRecord[]>('license-requirements'),
  create: (form: RequirementForm) =>
    ApiClient.post<RequirementRecord>('license-requirements', form, needsData),
  update: (form: RequirementForm) =>
    ApiClient.put<RequirementRecord>(`license-requirements/${form.id}`, form, needsData),
  toggleActiveStatus: (id: number, body: { active: boolean }) =>
    ApiClient.patch(`license-requirements/${id}/active-status`, body),
}
