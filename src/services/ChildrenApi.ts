import { ApiClient } from './http'

/** The signed-in parent's linked children. */
export const ChildrenApi = {
  load: () => ApiClient.get<object[]>('children'),
  unlinkStudentFromParent: (id: number) => ApiClient.delete(`children/${id}`),
}
