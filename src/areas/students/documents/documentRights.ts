import type { StudentDocumentRecord } from '@/services/StudentsApi'

/** Who looks at a student's documents. Parents act for their child. */
export type Reader =
  'school-administrator' | 'teacher' | 'student' | 'parent of a minor' | 'parent of an adult'

interface Rights {
  /** The office has the student beside it; everybody else signs only what they have opened. */
  signs: 'everything' | 'what was read' | 'nothing'
  /** And deletes, as far as the service allows it for the document. */
  uploads: boolean
  /** What the student has not handed in yet stands in the list too, without a date. */
  seesMissing: boolean
}

export const rights: Readonly<Record<Reader, Rights>> = {
  'school-administrator': { signs: 'everything', uploads: true, seesMissing: true },
  teacher: { signs: 'nothing', uploads: true, seesMissing: true },
  student: { signs: 'what was read', uploads: true, seesMissing: true },
  'parent of a minor': { signs: 'what was read', uploads: false, seesMissing: false },
  'parent of an adult': { signs: 'nothing', uploads: false, seesMissing: false },
}

type Document = Pick<
  StudentDocumentRecord,
  'requiresStudentSignature' | 'isPreviewed' | 'canBeDeleted' | 'createdAt'
>

/** What somebody may do with a document as it is now. */
export function rightsTo(document: Document, reader: Reader) {
  const { signs, uploads, seesMissing } = rights[reader]
  const isWaiting = document.requiresStudentSignature
  return {
    isVisible: seesMissing || isWaiting || Boolean(document.createdAt),
    isSigner: isWaiting && signs !== 'nothing',
    canSign: isWaiting && (signs === 'everything' || (signs === 'what was read' && document.isPreviewed)),
    canDelete: uploads && document.canBeDeleted && !isWaiting,
  }
}
