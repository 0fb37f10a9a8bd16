/*
 * Takes a vehicle into its form and out again: vehicleValues fills the fields from a record or
 * with defaults, and vehicleForm makes the multipart body from those same fields.
 */
import { flatMultipart } from '@/helpers/formData'
import { amountOf } from '@/helpers/money'
import type { VehicleFormData, VehicleRecord } from '@/services/VehiclesApi'

/** What the form holds of a vehicle, or of none. */
export function vehicleValues(vehicle: VehicleRecord | undefined, groups: VehicleFormData['licenseGroups']) {
  const licenses = vehicle?.licensesIds ?? []
  // The first group that shares a licence with the vehicle. A new vehicle has no licences, so it
  // finds none and the field starts as null.
  const group = groups.find((one) => one.licenses.some(({ id }) => licenses.includes(id)))
  return {
    vehicleId: vehicle?.vehicleId ?? null,
    photo: null as File | null,
    make: vehicle?.make ?? '',
    color: vehicle?.color || '#ff0000',
    model: vehicle?.model ?? '',
    year: vehicle?.year ?? '',
    fuelType: (vehicle?.fuelType ?? null) as string | null,
    gearboxType: (vehicle?.gearboxType ?? null) as string | null,
    licensePlate: vehicle?.licensePlate ?? '',
    priceModifier: vehicle?.priceModifier ? amountOf(vehicle.priceModifier) : null,
    /** Only says which licences can be ticked. */
    licensesGroup: group?.id ?? null,
    licenses,
    teachers: vehicle?.teachersIds ?? [],
    driverAssistants: vehicle?.driverAssistantsIds ?? [],
    initialMileage: null as number | null,
    servicePeriod: vehicle?.servicePeriod ?? null,
    vin: vehicle?.vin ?? null,
    hsn: vehicle?.hsn ?? null,
    tsn: vehicle?.tsn ?? null,
    type: vehicle?.type ?? '',
  }
}

/** The form as it is sent. An empty figure is left out, a 0 is sent. */
export function vehicleForm(values: ReturnType<typeof vehicleValues>, method?: 'PUT') {
  // With ?. a 0 becomes "0", while null becomes undefined; a plain test for truth would lose the
  // 0.
  const { priceModifier, initialMileage, servicePeriod } = values
  const figures = {
    priceModifier: priceModifier?.toString(),
    initialMileage: initialMileage?.toString(),
    servicePeriod: servicePeriod?.toString(),
  }
  // The figures are spread last, so that their texts replace the numbers of the same names.
  return flatMultipart({ ...values, ...figures }, method)
}
