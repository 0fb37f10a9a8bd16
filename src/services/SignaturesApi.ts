import type { SchoolSignatureType } from './SchoolApi'
import { ApiClient } from './http'

/** A signature that the service can print on a document. */
export interface StoredSignature {
  id: number
  /** The school or the person. */
  signableName: string
  /** Of a school's signature. */
  signatureType?: SchoolSignatureType | null
  /** Of a person's signature, with the account's id. */
  signableType?: 'school-administrator' | 'teacher'
  signableId?: number
  teacherId?: number
}

interface StoredSignatures {
  schoolSignatures?: StoredSignature[]
  schoolUsersSignatures?: StoredSignature[]
}

export const SignaturesApi = {
  load: (params?: Record<string, unknown>) => ApiClient.get<StoredSignatures>('/signatures', { params }),
}
