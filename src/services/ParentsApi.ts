import { ApiClient } from './http'

/** The signed-in student's linked parents. */
export const ParentsApi = {
  getParentsList: () => ApiClient.get<object[]>('eltern'),
  linkParentToStudent: (link: { code: string; grantedPermission: boolean }) =>
    ApiClient.post<{ id: number }>('eltern', link),
  grantParentAccess: (id: number) => ApiClient.patch(`eltern/${id}`, { grantedPermission: true }),
  unlinkParentFromStudent: (id: number) => ApiClient.delete(`eltern/${id}`),
}
