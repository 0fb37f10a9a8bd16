import { shallowRef } from 'vue'
import type { StudentDocumentRecord } from '@/services/StudentsApi'

/** The documents on a page: as they were loaded, and with what the user has done to them since. */
export function useDocuments() {
  const documents = shallowRef<readonly StudentDocumentRecord[]>([])

  function change(id: number, changes: Partial<StudentDocumentRecord>) {
    documents.value = documents.value.map((one) => (one.id === id ? { ...one, ...changes } : one))
  }

  return {
    documents,
    add: (document: StudentDocumentRecord) => (documents.value = [...documents.value, document]),
    /** What a `StudentDocumentsList` tells. */
    changes: {
      delete: (id: number) => (documents.value = documents.value.filter((one) => one.id !== id)),
      downloaded: (id: number) => change(id, { isPreviewed: true }),
      signed: (id: number) => change(id, { isSignedByStudent: true, requiresStudentSignature: false }),
    },
  }
}
