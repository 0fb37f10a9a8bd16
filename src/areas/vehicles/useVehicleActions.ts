import { useDocumentsDownload } from '@/composables/useDocumentsDownload'
import { useSubmit } from '@/composables/useSubmit'
import { VehicleEntity } from '@/entities/VehicleEntity'
import { dateTimeOf } from '@/helpers/days'
import { t } from '@/locales/I18n'
import { VehiclesApi } from '@/services/VehiclesApi'

async function reload(id: number) {
  const answer = await VehiclesApi.loadItem(id)
  if (answer) VehicleEntity.update(id, answer.data)
}

/** What can be done with a vehicle itself, wherever it is shown; `edit` opens the form. */
export function useVehicleActions(edit: (vehicle: VehicleEntity) => unknown) {
  const { busy: archiving, submit: archive } = useSubmit({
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
    // Somebody else may have been first.
    failed: (refusal, id) => refusal && reload(id),
  })
  const { busy: downloading, submit: download } = useDocumentsDownload({
    folder: '',
    nameOf: ({ licensePlate }: VehicleEntity) => `Fahrerassistenzsystemen-${licensePlate}.pdf`,
    load: ({ id }) => VehiclesApi.getVehicleDriverAssistanceSystemsPdf(id),
  })
  const actionsOf = (vehicle: VehicleEntity) => [
    {
      icon: 'mdi-file-pdf-box',
      text: t('btn.fas_pdf'),
      run: () => download([vehicle]),
      isBusy: downloading.value,
    },
    { icon: 'mdi-pencil', text: t('btn.edit'), run: () => edit(vehicle), isBusy: false },
    {
      icon: 'mdi-archive-arrow-down',
      text: t('btn.archive'),
      run: () => archive(vehicle.id),
      isBusy: archiving.value,
    },
  ]
  return { actionsOf, archiving }
}
