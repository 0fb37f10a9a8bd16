/*
 * Borrows its type from the student's field, without null, so list and field stay alike.
 */
import type { StudentEntity } from '@/entities/StudentEntity'
import { ApiClient } from './http'

type ExamOrganization = NonNullable<StudentEntity['examOrganization']>

/** Who examines the school's students. */
export const ExamOrganizationsApi = {
  load: () => ApiClient.get<ExamOrganization[]>('exam-organizations'),
}
