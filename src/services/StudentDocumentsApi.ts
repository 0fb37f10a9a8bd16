import { ApiClient } from './http'
import { pathOf as studentsPath, type StudentDocumentRecord } from './StudentsApi'

type Id = number | string

const pathOf = (studentId: Id, ...parts: Id[]) => studentsPath(studentId, 'documents', ...parts)

/** The stored documents of a student, by their id. `StudentsApi` takes uploads, and has new documents made. */
export const StudentDocumentsApi = {
  list: (studentId: Id, params?: { type?: string; signedByStudent?: boolean }) =>
    ApiClient.get<StudentDocumentRecord[]>(pathOf(studentId), { params }),
  download: (studentId: Id, documentId: Id) =>
    ApiClient.get<Blob>(pathOf(studentId, documentId, 'download'), { responseType: 'blob' }),
  destroy: (studentId: Id, documentId: Id) => ApiClient.delete(pathOf(studentId, documentId)),
  /** The signature as a PNG data URL. */
  sign: (studentId: Id, documentId: Id, signature: string) =>
    ApiClient.call(pathOf(studentId, documentId, 'sign'), { signature }),
  /** A document of the service itself, by its name. */
  downloadPDF: (pdf: string) =>
    ApiClient.get<Blob>('/download/pdf', { params: { pdf }, responseType: 'blob' }),
}
