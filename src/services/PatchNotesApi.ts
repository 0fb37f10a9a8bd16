import { ApiClient } from './http'

export interface PatchNote {
  id: number
  caption: string
  type: 'bugfix' | 'new_feature' | 'feature_update'
  /** Markdown. */
  text: string
  attachment: string | null
  attachmentMime: string | null
}

/** What a release has brought, as far as it concerns the user. */
export interface PatchNotesVersion {
  id: number
  number: string
  publishedAtFormatted: string
  patchNotes: PatchNote[]
}

export const PatchNotesApi = {
  load: (params: { platform: string; unseen?: true }) =>
    ApiClient.get<PatchNotesVersion[]>('patch-notes', { params }),
  getLatestVersion: (params: Record<string, unknown>) => ApiClient.get('latest-version', { params }),
  markAsSeen: (versionsIds: number[]) => ApiClient.call('patch-notes', { versionsIds }),
}
