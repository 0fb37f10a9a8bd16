/*
 * Fetches the work time report for the given days and saves it on the device as a PDF.
 */
import { useSubmit } from '@/composables/useSubmit'
import type { Day } from '@/helpers/days'
import { FileSaver } from '@/helpers/FileSaver'
import { TeachersApi } from '@/services/TeachersApi'
import { reportName } from './workTime'

export interface ReportedTeacher {
  id: number | null
  fullName: string
}

/** Saves what an instructor did on these days as a document. One report at a time. */
export function useWorkTimeReport(teacher: () => ReportedTeacher, done?: () => unknown) {
  return useSubmit({
    async send(dates: readonly Day[]) {
      // Read only when sending, so id and name belong to the instructor of that moment. The id
      // must be set by then.
      const { id, fullName } = teacher()
      const answer = await TeachersApi.downloadDailyWorkTimeReport(id!, { dates })
      // A falsy answer goes back unchanged, without a file or name.
      return answer && { data: { file: answer.data, name: reportName(fullName, dates) } }
    },
    done({ file, name }) {
      done?.()
      void new FileSaver([file]).setType('application/pdf').saveToDevice(name)
    },
  })
}
