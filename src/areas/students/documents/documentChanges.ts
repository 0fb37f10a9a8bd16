import type { StudentDocumentRecord } from '@/services/StudentsApi'

type Documents = StudentDocumentRecord[]

/** What the user does to the documents that a page has loaded. It takes the `change` of their `useLoaded`. */
export function documentChanges(change: (to: (documents: Documents) => Documents) => void) {
  return {
    /** An answer that was on its way may hold it already. */
    added: (document: StudentDocumentRecord) =>
      change((all) => [...all.filter(({ id }) => id !== document.id), document]),
    deleted: (id: number) => change((all) => all.filter((one) => one.id !== id)),
    signed: (id: number) =>
      change((all) =>
        all.map((one) =>
          one.id === id ? { ...one, isSignedByStudent: true, requiresStudentSignature: false } : one,
        ),
      ),
  }
}

export type DocumentChanges = Omit<ReturnType<typeof documentChanges>, 'added'>
