import type { Component } from 'vue'
import StudentApologyLetter from './generators/StudentApologyLetter.vue'
import StudentCertification from './generators/StudentCertification.vue'
import StudentContract from './generators/StudentContract.vue'

interface DocumentDialogType {
  /** The service's name for such documents; certificates have the licence's behind it. */
  type: string
  icon: string
  label: string
  /** Makes a new one. */
  generator: Component
  /** A click beside the form is no reason to lose what was typed. */
  isLong?: boolean
}

/** The documents that the school makes for a student and keeps. */
export const DocumentDialogTypes = {
  education_contract: {
    type: 'education-contract',
    icon: 'mdi-file-account-outline',
    label: 'label.education_contract',
    generator: StudentContract,
    isLong: true,
  },
  apology_letter: {
    type: 'apology-letter',
    icon: 'mdi-file-document-outline',
    label: 'label.apology_letter',
    generator: StudentApologyLetter,
  },
  certificate_license: {
    type: 'student-certificate',
    icon: 'mdi-book-education-outline',
    label: 'label.certificate_license',
    generator: StudentCertification,
  },
} satisfies Record<string, DocumentDialogType>

export type DocumentKind = keyof typeof DocumentDialogTypes
