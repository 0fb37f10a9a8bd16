import type { HappyHour, Sent } from '@/entities'
import type { WeekDay } from '@/entities/TeacherEntity'
import { ApiClient, requestPath } from './http'

export interface HappyHourForm {
  days: WeekDay[]
  /** "HH:mm" */
  timeFrom: string
  timeTo: string
  licenseId: number
  lessonTypeId: number
  /** Euros. */
  discount: number
}

type StoredHappyHour = Sent<typeof HappyHour>

export const HappyHoursApi = {
  load: () => ApiClient.get<StoredHappyHour[]>('school/happy-hours'),
  /** Several are sent at once, and their refusals told together. */
  create: (form: HappyHourForm) =>
    ApiClient.post<StoredHappyHour>('school/happy-hours', form, { isOptional: false, isToldByCaller: true }),
  update: (id: number, form: HappyHourForm) => ApiClient.put(requestPath('school', 'happy-hours', id), form),
  destroy: (id: number) => ApiClient.delete(requestPath('school', 'happy-hours', id)),
}
