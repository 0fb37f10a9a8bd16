import { computed, ref, shallowRef, watch } from 'vue'
import { useDateRange } from '@/composables/useDateRange'
import { useLoad } from '@/composables/useLoad'
import { License } from '@/entities/License'
import { sumOf } from '@/helpers/money'
import { StudentsApi, type BalancePayment, type DeliveredService } from '@/services/StudentsApi'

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
  const services = shallowRef<DeliveredService[]>([])
  const payments = shallowRef<BalancePayment[]>([])

  const query = () => ({
    from: startDate.value ?? undefined,
    to: endDate.value ?? undefined,
    licenses: licenses.value.length ? licenses.value : undefined,
  })
  const { loading, failed, load, refresh } = useLoad(
    () => StudentsApi.costsOverview(studentId, query()),
    (answer) => {
      services.value = answer.services
      payments.value = answer.payments
    },
  )
  void load()
  watch(() => student()?.balance, refresh)

  return {
    date,
    licenses,
    offeredLicenses: computed(() => License.findIn(student()?.licensesIds ?? [])),
    query,
    loading,
    failed,
    load,
    services,
    payments,
    servicesTotal: computed(() => sumOf(services.value.map(({ cost }) => cost))),
    paymentsTotal: computed(() => sumOf(payments.value.map(({ moneyAmount }) => Number(moneyAmount)))),
  }
}
