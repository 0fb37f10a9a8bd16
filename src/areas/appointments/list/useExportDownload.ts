import { ref } from 'vue'
import { useSubmit } from '@/composables/useSubmit'
import { FileSaver } from '@/helpers/FileSaver'
import { AppointmentsApi } from '@/services/AppointmentsApi'

/** The list is open, which fetches a finished export by itself; else its end has to be told. */
export const isExportFetched = ref(false)

/** Fetches the user's finished export, under the name that was given to it at its start. */
export function useExportDownload() {
  return useSubmit({
    async send() {
      const info = await AppointmentsApi.listExportInfo()
      const file = info && (await AppointmentsApi.listExportFileDownload())
      return file && { data: { content: file.data, name: info.data?.fileName ?? '' } }
    },
    done: ({ content, name }) =>
      new FileSaver([content]).setType('text/csv').saveToDevice(name && `${name}.csv`, 'appointments'),
  })
}
