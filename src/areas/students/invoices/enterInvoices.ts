import type { RouteLocationNormalized } from 'vue-router'
import { StudentEntity } from '@/entities/StudentEntity'
import { useSchoolStore } from '@/stores/school'

/** Without a price list there is nothing to bill. The student is loaded by then. */
export function enterInvoices({ params }: RouteLocationNormalized) {
  const hasPriceList = Boolean(StudentEntity.find(params.id as string)?.priceCategoryId)
  return (hasPriceList && useSchoolStore().isInvoicingEnabled) || { name: 'students.student', params }
}
