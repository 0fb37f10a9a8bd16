import { computed, ref, watch } from 'vue'
import { useDateRange } from '@/composables/useDateRange'
import { useLoaded } from '@/composables/useLoaded'
import { License } from '@/entities/License'
import { sumOf } from '@/helpers/money'
import { StudentsApi } from '@/services/StudentsApi'

/**
 * What a student has got and paid in a period, for chosen licences. Choosing loads nothing: the button does, and whatever
 * moves the balance.
 */
export function useCostsOverview(
  studentId: number,
  student: () =>
    { readonly licensesIds?: readonly number[]; readonly balance?: number | null } | null | undefined,
) {
  const { date, startDate, endDate } = useDateRange()
  const licenses = ref<number[]>([])

  const query = () => ({
    from: startDate.value ?? undefined,
    to: endDate.value ?? undefined,
    licenses: licenses.value.length ? licenses.value : undefined,
  })
  const costs = useLoaded(
    (asked) => StudentsApi.costsOverview(studentId, asked),
    { services: [], payments: [] },
    { query },
  )
  watch(() => student()?.balance, costs.refresh)

  return {
    date,
    licenses,
    offeredLicenses: computed(() => License.findIn(student()?.licensesIds ?? [])),
    query,
    costs,
    servicesTotal: computed(() => sumOf(costs.value.services.map(({ cost }) => cost))),
    paymentsTotal: computed(() => sumOf(costs.value.payments.map(({ moneyAmount }) => Number(moneyAmount)))),
  }
}
