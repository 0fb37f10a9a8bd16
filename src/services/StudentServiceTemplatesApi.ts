import { ApiClient, needsData, requestPath } from './http'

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

export type ServiceTemplateForm = Omit<ServiceTemplate, 'id'> & { id: number | null }

export const StudentServiceTemplatesApi = {
  load: () => ApiClient.get<ServiceTemplate[]>('/student-service-templates'),
  create: (form: ServiceTemplateForm) =>
    ApiClient.post<ServiceTemplate>('/student-service-templates', form, needsData),
  update: (id: number, form: ServiceTemplateForm) =>
    ApiClient.put<ServiceTemplate>(requestPath('student-service-templates', id), form, needsData),
  delete: (id: number) => ApiClient.delete(requestPath('student-service-templates', id)),
}
