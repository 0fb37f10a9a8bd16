import { computed, shallowRef } from 'vue'
import { useSubmit } from '@/composables/useSubmit'
import { AppointmentEntity, participantId, type Participant } from '@/entities/AppointmentEntity'
import { AppointmentsApi } from '@/services/AppointmentsApi'
import { useAppointmentsStore, type AppointmentForm } from '@/stores/appointments'
import { useMainStore } from '@/stores/main'
import { isNew } from '../rules/appointment'

type Change = 'subscribe_to_theory' | 'unsubscribe_from_theory' | 'confirm_presence'

/**
 * The participants of a theory appointment. A new one keeps them until it is created; of a stored one, each comes, leaves and
 * is marked present at once, whatever becomes of the form.
 */
export function useTheoryParticipants(form: AppointmentForm) {
  const appointments = useAppointmentsStore()
  /** Whoever is being added stands in the list already. */
  const joining = shallowRef<Participant[]>([])

  const { busy, submit } = useSubmit({
    send: (change: Change, id: number, studentsIds: number[]) => AppointmentsApi[change](id, { studentsIds }),
    done: (appointment, _, id) => AppointmentEntity.update(id, appointment),
    tell: useMainStore().tellInSheet,
    reread: () => appointments.reread(form.id!),
  })

  async function add(chosen: Participant[]) {
    if (isNew(form)) {
      form.studentsIds = [...form.studentsIds, ...chosen]
      return
    }
    joining.value = chosen
    await submit('subscribe_to_theory', form.id!, chosen.map(participantId))
    joining.value = []
  }

  async function remove(studentId: number) {
    if (isNew(form)) form.studentsIds = form.studentsIds.filter((one) => participantId(one) !== studentId)
    else await submit('unsubscribe_from_theory', form.id!, [studentId])
  }

  return {
    participants: computed(() => [...form.studentsIds, ...joining.value]),
    busy,
    add,
    remove,
    confirmPresence: (studentId: number) => submit('confirm_presence', form.id!, [studentId]),
  }
}
