import { useDocumentsDownload } from '@/composables/useDocumentsDownload'
import type { VehicleEntity } from '@/entities/VehicleEntity'
import { t } from '@/locales/I18n'
import { VehiclesApi } from '@/services/VehiclesApi'
import { useArchiveVehicle } from './useArchiveVehicle'

/** What can be done with a vehicle itself, wherever it is shown; `edit` opens the form. */
export function useVehicleActions(edit: (vehicle: VehicleEntity) => unknown) {
  const { busy: archiving, submit: archive } = useArchiveVehicle()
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
