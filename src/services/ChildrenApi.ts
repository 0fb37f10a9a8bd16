/*
 * Reads come typed as the sent form of the `Child` entity; the patch and the delete name no type
 * for their answer.
 */
import type { Child, Sent } from '@/entities'
import { ApiClient } from './http'

/** The signed-in parent's linked children. */
export const ChildrenApi = {
  load: () => ApiClient.get<Sent<typeof Child>[]>('children'),
  loadItem: (id: number) => ApiClient.get<Sent<typeof Child>>(`children/${id}`),
  toggleNotificationsStatus: (id: number, change: object) => ApiClient.patch(`children/${id}`, change),
  unlinkStudentFromParent: (id: number) => ApiClient.delete(`children/${id}`),
}
