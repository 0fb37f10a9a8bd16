import type { Child, Sent } from '@/entities'
import { ApiClient } from './http'

/** The signed-in parent's linked children. */
export const ChildrenApi = {
  load: () => ApiClient.get<Sent<typeof Child>[]>('children'),
  unlinkStudentFromParent: (id: number) => ApiClient.delete(`children/${id}`),
}
