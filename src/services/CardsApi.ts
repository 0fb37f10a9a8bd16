import { ApiClient, requestPath } from './http'

/** Asks for the figures of one card; what the service leaves out is not known. */
const card =
  <Figures>(type: 'students' | 'vehicles', name: string) =>
  (id: number | string) =>
    ApiClient.get<Partial<Figures>>(requestPath('cards', type, id, name))

/** A few figures about one student or one vehicle, for the cards of its page. */
export const CardsApi = {
  studentPayments: card<{ priceList: string }>('students', 'payments'),
  /** The required documents that are there. */
  studentDocuments: card<{ requiredDocuments: { key: string }[] }>('students', 'documents'),
  studentAgenda: card<{ countOfEventsInLastMonth: number }>('students', 'agenda'),
  studentNotes: card<{ hasGlasses: boolean; hasDocumentsComplete: boolean; notesCount: number }>(
    'students',
    'notes',
  ),
  studentServices: card('students', 'services'),

  vehicleMileages: card<{ lastMileage: number }>('vehicles', 'mileages'),
  vehicleFueling: card<{ lastFueling: { date: string; fuelAmount: number; cost: number } | null }>(
    'vehicles',
    'fuelings',
  ),
  vehicleServices: card<{
    nextServiceAppointmentAt: string
    nextServiceAppointmentTo: string
    remainingKilometersUntilService: number
  }>('vehicles', 'services'),
  vehicleReservations: card<{ teachers: string[] }>('vehicles', 'reservations'),
  vehicleExpenses: card<{ thisMonthTotalExpenses: number }>('vehicles', 'expenses'),
}
