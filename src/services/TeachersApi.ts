import { ApiClient } from './http'

export const TeachersApi = {
  load: () => ApiClient.get<{ id: number; fullName: string }[]>('/teachers'),
}
