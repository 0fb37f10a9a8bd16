import type { Sent, VehicleEntity } from '@/entities'
import type { Paged } from '@/helpers/PaginationState'
import { ApiClient, needsData, requestPath } from './http'

/** A vehicle as the service sends it, with what only its form shows. */
export type VehicleRecord = { id: number } & Sent<typeof VehicleEntity> & {
    vin?: string | null
    /** The numbers of maker and type in the registration. */
    hsn?: string | null
    tsn?: string | null
    type?: string | null
    driverAssistantsIds?: number[] | null
  }

/** A vehicle as its instructors see it. */
export interface DrivenVehicle {
  id: number
  name: string
  photo: string | null
  /** Kilometres. */
  currentMileage: number | null
  /** The instructor's own, as it is shown. */
  latestAppointment: { formattedStart: string } | null
}

/** An archived vehicle as the recycle bin lists it. */
export interface DeletedVehicle {
  id: number
  make: string
  model: string
  year: number | null
  licensePlate: string
  /** Kilometres. */
  currentMileage: number | null
  deletedAt: string
  deletedAtForHumans: string
}

/** What can be chosen in the form of a vehicle. */
export interface VehicleFormData {
  manufacturers: { make: string; models: string[] }[]
  fuelTypes: string[]
  gearboxTypes: string[]
  /** With the keys of their texts. */
  driverAssistants: { id: number; translation_key_name: string; translation_key_description: string }[]
  licenseGroups: {
    id: number | string
    name: string
    licenses: { id: number; name: string; forPractice: boolean }[]
  }[]
}

/** What an odometer said. */
export interface MileageRecord {
  id: number
  /** Kilometres. */
  amount: number
  type: 'REGULAR' | 'FUELING' | 'SERVICE_RESET' | 'INITIAL'
  /** As it is shown. */
  createdAt: string
  author: string
  canDelete: boolean
}

export interface RefuelingRecord {
  id: number
  /** As it is shown. */
  date: string
  /** Litres, and cents for each. */
  fuelAmount: number | string
  fuelPrice: number | string
  /** Euros. */
  cost: number | string
  mileage?: number | null
  author: string
  canDelete: boolean
}

/** A vehicle's time at the workshop. */
export interface ServiceRecord {
  id: number
  /** "yyyy-MM-dd HH:mm:ss" */
  from: string
  to: string
  notes?: string | null
  isPast?: boolean
}

/** All that the service says of a single one. */
export type ServiceTime = Pick<ServiceRecord, 'from' | 'to' | 'notes'>

export interface ServiceForm {
  /** "yyyy-MM-dd" and "HH:mm" */
  dateFrom: string | null
  timeFrom: string | null
  dateTo: string | null
  timeTo: string | null
  notes: string
  /** Lessons that lose the vehicle. */
  unassignVehicleFromAppointmentsIds?: number[]
}

/** An instructor has a vehicle for a part of one day. */
export interface ReservationRecord {
  id: number
  teacherId: number
  teacherName: string
  /** "yyyy-MM-dd HH:mm:ss" */
  from: string
  to: string
}

interface ReservationForm {
  teacherId: number | null
  /** Of a stored reservation alone. */
  teacherName?: string
  date: string | null
  timeFrom: string | null
  timeTo: string | null
}

export interface ExpenseRecord {
  id: number
  vehicleServiceId?: number | null
  /** One of `VehicleExpenseTypes`. */
  type: string
  /** "yyyy-MM-dd" */
  date: string
  /** Euros. */
  amount: number | string
  description?: string | null
}

type ExpenseForm = {
  vehicleServiceId: number | null
  type: string | null
  date: string | null
  amount: number | null
  description: string | null
}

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

/** What holds any vehicle between two moments, "yyyy-MM-dd HH:mm". */
type Window = { from: string; to: string }

const pathOf = (...parts: (number | string)[]) => requestPath('vehicles', ...parts)
/** A refusal may name lessons that the user is asked about, as `params.overlapIds`. */
const asked = { ...needsData, isToldByCaller: true }

export const VehiclesApi = {
  load: () => ApiClient.get<VehicleRecord[]>('/vehicles'),
  loadVehiclesForCurrentTeacher: (params: { mostRecentFirst: boolean }) =>
    ApiClient.get<DrivenVehicle[]>('/vehicles/for-current-teacher', { params }),
  loadFormData: () => ApiClient.get<VehicleFormData>('/vehicles/formData'),
  loadItem: (id: number) => ApiClient.get<VehicleRecord>(pathOf(id)),
  create: (form: FormData) => ApiClient.post<VehicleRecord>('/vehicles', form, needsData),
  update: (id: number, form: FormData) => ApiClient.call<VehicleRecord>(pathOf(id), form, needsData),
  destroy: (id: number) => ApiClient.delete(pathOf(id)),
  restore: (id: number) => ApiClient.patch(pathOf(id, 'restore')),
  getDeletedCount: () => ApiClient.get<{ count: number }>('recycle-bin/vehicles/count'),
  getDeletedList: (params: Record<string, unknown>) =>
    ApiClient.get<Paged<DeletedVehicle>>('recycle-bin/vehicles/list', { params }),
  teachers: (id: number, body: { teachers: number[] }) => ApiClient.patch(pathOf(id, 'teachers'), body),
  getVehicleDriverAssistanceSystemsPdf: (id: number) =>
    ApiClient.get<Blob>(pathOf(id, 'assistants-list-pdf'), { responseType: 'blob' }),
  getAvailableVehicles: (params: Record<string, unknown>) =>
    ApiClient.get<VehicleRecord[]>('/vehicles/available', { params }),
  getVehiclesWithStatus: (params: VehicleQuery) =>
    ApiClient.get<VehicleStatus[]>('/vehicles/available-status', { params }),

  loadMileages: (id: number) => ApiClient.get<MileageRecord[]>(pathOf(id, 'mileages')),
  /** Kilometres; nothing where none were recorded. */
  getLastMileage: (id: number) =>
    ApiClient.get<number | null>(pathOf(id, 'mileages', 'last'), { isOptional: true }),
  storeMileage: (id: number, body: { mileage: number; serviceReset: boolean }) =>
    ApiClient.post<{ mileage: MileageRecord }>(pathOf(id, 'mileages'), body, needsData),
  deleteMileage: (id: number, reading: number) => ApiClient.delete(pathOf(id, 'mileages', reading)),

  loadRefuelings: (id: number) => ApiClient.get<RefuelingRecord[]>(pathOf(id, 'refueling')),
  storeRefueling: (
    id: number,
    body: { fuelPrice: string | null; fuelAmount: string | null; mileage: number },
  ) =>
    ApiClient.post<{ mileage: MileageRecord; refueling: RefuelingRecord }>(
      pathOf(id, 'refueling'),
      body,
      needsData,
    ),
  deleteRefueling: (id: number, refueling: number) => ApiClient.delete(pathOf(id, 'refueling', refueling)),

  loadServices: (id: number, params: { passed?: true } = {}) =>
    ApiClient.get<ServiceRecord[]>(pathOf(id, 'services'), { params }),
  getService: (id: number, service: number) => ApiClient.get<ServiceTime>(pathOf(id, 'services', service)),
  storeService: (id: number, body: ServiceForm) =>
    ApiClient.post<ServiceRecord>(pathOf(id, 'services'), body, asked),
  updateService: (id: number, service: number, body: ServiceForm) =>
    ApiClient.put<ServiceRecord>(pathOf(id, 'services', service), body, asked),
  deleteService: (id: number, service: number) => ApiClient.delete(pathOf(id, 'services', service)),

  getAllVehiclesReservations: (params: Window) =>
    ApiClient.get<(ReservationRecord & { vehicleId: number })[]>('/vehicles/reservations', { params }),
  /** Each as its part within the window, with its whole period in `labelFrom` and `labelTo`. */
  getAllVehiclesServices: (params: Window) =>
    ApiClient.get<(ServiceRecord & { vehicleId: number; labelFrom: string; labelTo: string })[]>(
      '/vehicles/services',
      { params },
    ),

  loadReservations: (id: number, params: { from: string | null; to: string | null }) =>
    ApiClient.get<ReservationRecord[]>(pathOf(id, 'reservations'), { params }),
  getReservation: (id: number, reservation: number) =>
    ApiClient.get<ReservationRecord>(pathOf(id, 'reservations', reservation)),
  storeReservation: (id: number, body: ReservationForm) =>
    ApiClient.post<ReservationRecord>(pathOf(id, 'reservations'), body, needsData),
  updateReservation: (id: number, reservation: number, body: ReservationForm) =>
    ApiClient.put<ReservationRecord>(pathOf(id, 'reservations', reservation), body, needsData),
  deleteReservation: (id: number, reservation: number) =>
    ApiClient.delete(pathOf(id, 'reservations', reservation)),

  loadExpenses: (
    id: number,
    params: { serviceAppointmentId?: number | null; types?: string[]; dates?: readonly string[] },
  ) => ApiClient.get<ExpenseRecord[]>(pathOf(id, 'expenses'), { params }),
  getExpense: (id: number, expense: number) => ApiClient.get<ExpenseRecord>(pathOf(id, 'expenses', expense)),
  storeExpense: (id: number, body: ExpenseForm) =>
    ApiClient.post<ExpenseRecord>(pathOf(id, 'expenses'), body, needsData),
  updateExpense: (id: number, expense: number, body: ExpenseForm) =>
    ApiClient.put<ExpenseRecord>(pathOf(id, 'expenses', expense), body, needsData),
  deleteExpense: (id: number, expense: number) => ApiClient.delete(pathOf(id, 'expenses', expense)),
}
