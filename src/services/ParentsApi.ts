import type { Parent, Sent } from '@/entities'
import { ApiClient, needsData } from './http'

/** The signed-in student's linked parents. */
export const ParentsApi = {
  getParentsList: () => ApiClient.get<Sent<typeof Parent>[]>('eltern'),
  linkParentToStudent: (link: { code: string; grantedPermission: boolean }) =>
    ApiClient.call<Sent<typeof Parent>>('eltern', link, needsData),
  grantParentAccess: (id: number) => ApiClient.patch(`eltern/${id}`, { grantedPermission: true }),
  unlinkParentFromStudent: (id: number) => ApiClient.delete(`eltern/${id}`),
}
