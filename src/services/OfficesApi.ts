import { ApiClient } from './http'

export const OfficesApi = {
  load: () => ApiClient.get<{ id: number; name: string }[]>('/offices'),
}
