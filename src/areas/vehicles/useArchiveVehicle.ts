import { useSubmit } from '@/composables/useSubmit'
import { VehicleEntity } from '@/entities/VehicleEntity'
import { dateTimeOf } from '@/helpers/days'
import { t } from '@/locales/I18n'
import { VehiclesApi } from '@/services/VehiclesApi'

async function reload(id: number) {
  const answer = await VehiclesApi.loadItem(id)
  if (answer) VehicleEntity.update(id, answer.data)
}

/** Archives a vehicle after a question. When the service refuses, somebody else may have been first. */
export const useArchiveVehicle = () =>
  useSubmit({
    question: (_: number) => ({
      text: t('messages.are_your_sure_archive'),
      action: t('btn.archive'),
      isDestructive: true,
    }),
    send: (id: number) => VehiclesApi.destroy(id),
    done(_, id) {
      VehicleEntity.update(id, { deletedAt: dateTimeOf(new Date()) })
      return reload(id)
    },
    failed(refusal, id) {
      if (refusal) return reload(id)
    },
  })
