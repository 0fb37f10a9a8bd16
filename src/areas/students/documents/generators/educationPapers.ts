/** What the service writes of a student's education on request, without keeping it. */
export const educationPapers = {
  education_status: {
    label: 'label.education_status',
    heading: 'label.education_status_for',
    fileName: 'Ausbildungsnachweis',
    kind: undefined,
  },
  theory_certificate: {
    label: 'label.theory_certificate',
    heading: 'label.theory_certificate_for',
    fileName: 'Bescheinigung (Theorie)',
    kind: 'theory-certificate',
  },
  practice_certificate: {
    label: 'label.practice_certificate',
    heading: 'label.practice_certificate_for',
    fileName: 'Bescheinigung (Praxis)',
    kind: 'practice-certificate',
  },
} as const

/**
 * The keys are the names of the papers, so a new entry widens this type by itself. A kind may be
 * undefined: education_status has none, and whoever reads it must allow for that.
 */
export type EducationPaper = keyof typeof educationPapers
