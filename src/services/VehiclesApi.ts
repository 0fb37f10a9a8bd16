import { ApiClient } from './http'

/** Whether a vehicle is free for a time, and if not, why, for whom and until when. */
export interface VehicleStatus {
  id: number
  isAvailable: boolean
  /** "overlap", "reservation" or "service" */
  reason?: string | null
  teacherId?: number | null
  /** "yyyy-MM-dd HH:mm:ss" */
  end?: string | null
}

export type VehicleQuery = {
  /** The appointment that is being changed doesn't hold its own vehicle. */
  exceptAppointmentId?: number
  licenses?: (number | null)[]
  teachers: (number | null)[]
  teacher: number | null
  /** "yyyy-MM-dd HH:mm" */
  from: string
  to: string
}

export const VehiclesApi = {
  loadItem: (id: number) => ApiClient.get<{ id: number }>(`/vehicles/${id}`),
  restore: (id: number) => ApiClient.patch(`/vehicles/${id}/restore`),
  getVehiclesWithStatus: (params: VehicleQuery) =>
    ApiClient.get<VehicleStatus[]>('/vehicles/available-status', { params }),
}
