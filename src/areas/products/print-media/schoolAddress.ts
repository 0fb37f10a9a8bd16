import { useAuthStore } from '@/stores/auth'
import { useSchoolStore } from '@/stores/school'
import type { Address } from './order'

/** Where the school's invoices go, to the hands of whoever is signed in. */
export function schoolAddress(): Address {
  const school = useSchoolStore()
  const user = useAuthStore().currentUser
  return {
    name: school.name,
    firstName: user?.firstName ?? '',
    lastName: user?.lastName ?? '',
    street: school.invoiceStreet ?? '',
    houseNr: school.invoiceHouseNr ?? '',
    postcode: school.invoicePostcode ?? '',
    city: school.invoiceCity ?? '',
  }
}
