import type { StudentDocumentRecord } from '@/services/StudentsApi'

type Documents = StudentDocumentRecord[]

/** What the user does to the documents that a page has loaded. It takes the `change` of their `useLoaded`. */
export function documentChanges(change: (to: (documents: Documents) => Documents) => void) {
  const update = (id: number, changes: Partial<StudentDocumentRecord>) =>
    change((all) => all.map((one) => (one.id === id ? { ...one, ...changes } : one)))

  return {
    /** An answer that was on its way may hold it already. */
    added: (document: StudentDocumentRecord) =>
      change((all) => [...all.filter(({ id }) => id !== document.id), document]),
    deleted: (id: number) => change((all) => all.filter((one) => one.id !== id)),
    downloaded: (id: number) => update(id, { isPreviewed: true }),
    signed: (id: number) => update(id, { isSignedByStudent: true, requiresStudentSignature: false }),
  }
}

export type DocumentChanges = Omit<ReturnType<typeof documentChanges>, 'added'>
