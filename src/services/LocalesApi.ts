import type { Catalogue } from '@/locales/I18n'
import { ApiClient } from './http'

export const LocalesApi = {
  /** One catalogue per language code. */
  locales: () => ApiClient.get<Record<string, Catalogue | null>>('/locales'),
}
