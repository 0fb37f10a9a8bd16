import { shallowRef, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { useLoad } from '@/composables/useLoad'
import { StudentsApi, type LicenseProgressRecord } from '@/services/StudentsApi'

/** How far a student is in each of these licences, booked lessons included. Undefined until it is known. */
export function useLicenseProgress(
  studentId: MaybeRefOrGetter<number | null | undefined>,
  licenses: MaybeRefOrGetter<number[]>,
) {
  const progress = shallowRef<Record<number, LicenseProgressRecord>>()
  const { loading, load } = useLoad(StudentsApi.studentProgress, (records) => {
    progress.value = Object.fromEntries(records.map((record) => [record.licenseId, record]))
  })

  watch(
    // As text, for the list is made anew with each change of the form.
    () => [toValue(studentId), ...toValue(licenses)].join(),
    () => {
      const id = toValue(studentId)
      progress.value = undefined
      if (id && toValue(licenses).length)
        void load(id, { licenses: toValue(licenses), withFutureAppointments: true })
    },
    { immediate: true },
  )

  return { progress, loading }
}
