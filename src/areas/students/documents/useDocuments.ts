import { shallowRef } from 'vue'
import type { StudentDocumentRecord } from '@/services/StudentsApi'

/** What the user does to a stored document, by its id. */
export type DocumentChanges = Record<'deleted' | 'downloaded' | 'signed', (id: number) => unknown>

/** The documents on a page: as they were loaded, and with what the user has done to them since. */
export function useDocuments() {
  const documents = shallowRef<readonly StudentDocumentRecord[]>([])

  function change(id: number, changes: Partial<StudentDocumentRecord>) {
    documents.value = documents.value.map((one) => (one.id === id ? { ...one, ...changes } : one))
  }

  return {
    documents,
    add: (document: StudentDocumentRecord) => (documents.value = [...documents.value, document]),
    changes: {
      deleted: (id) => (documents.value = documents.value.filter((one) => one.id !== id)),
      downloaded: (id) => change(id, { isPreviewed: true }),
      signed: (id) => change(id, { isSignedByStudent: true, requiresStudentSignature: false }),
    } satisfies DocumentChanges,
  }
}
