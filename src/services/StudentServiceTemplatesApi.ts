import { ApiClient } from './http'

/** A service that the school often bills. */
export interface ServiceTemplate {
  id: number
  description: string
  /** Euros, with tax. */
  price: number | string | null
  /** Percent. */
  taxRate: number | null
  licenseId: number | null
}

export const StudentServiceTemplatesApi = {
  load: () => ApiClient.get<ServiceTemplate[]>('/student-service-templates'),
}
