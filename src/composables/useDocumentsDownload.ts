import { saveDocuments } from '@/helpers/documents'
import { mapInTurns } from '@/helpers/lists'
import type { Answer } from '@/services/answers'
import { useSubmit } from './useSubmit'

/** Saves one document, or several as one archive. Nothing is saved unless every one of them has come. */
export function useDocumentsDownload<Item>({
  folder,
  nameOf,
  load,
}: {
  /** On phones; archives are named after it. */
  folder: string
  nameOf: (item: Item) => string
  load: (item: Item) => Promise<Answer<Blob> | false>
}) {
  return useSubmit({
    async send(items: readonly Item[]) {
      const answers = await mapInTurns(items, 6, load)
      const documents = answers.flatMap((answer, index) =>
        answer ? [{ name: nameOf(items[index]!), content: answer.data }] : [],
      )
      return documents.length === items.length && { data: documents }
    },
    done: (documents) => void saveDocuments(documents, folder),
  })
}
