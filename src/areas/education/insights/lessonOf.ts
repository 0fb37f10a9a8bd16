import { AppointmentEntity } from '@/entities/AppointmentEntity'
import type { EvaluationRecord } from '@/services/InsightsApi'

/** The lesson that an evaluation is about. The service may have kept nothing of it but its id. */
export const lessonOf = ({ appointmentId, appointmentData }: EvaluationRecord) =>
  new AppointmentEntity({ ...appointmentData, id: appointmentId })
