import { ApiClient } from '../http'

export const CovidStatusesApi = {
  /** The notices that a school can choose from. */
  load: () => ApiClient.get<{ id: number; name: string }[]>('covid-statuses'),
}
