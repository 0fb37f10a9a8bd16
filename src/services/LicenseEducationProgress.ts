/** What ends a part of the education, as the service names it. */
export type EducationType =
  'theory_exam' | 'mtl_exam' | 'practice_exam' | 'theory_education' | 'practice_education'

type Exam = 'theoryExam' | 'mtlExam' | 'practiceExam'
type Education = 'theoryEducation' | 'practiceEducation'

/** Where a student stands at the end of a licence: when each exam was passed, each education ended, and at which appointment. */
export type ExamResults = Partial<
  Record<`${Exam}PassedAt` | `${Education}EndedAt`, string | null> &
    Record<`${Exam | Education}EventId`, number | null>
> & {
  theoryExamsCount?: number
  practiceExamsCount?: number
  /** An image's data URL. */
  educationSignature?: string | null
  /** Weeks until the exams must be passed. */
  examiningPeriodInWeeks?: number
}

export type Lesson = 'Instructions' | 'Normals' | 'Overlands' | 'Highways' | 'Nights'

/** How far a student is in one licence. "Is" counts lessons, also begun ones, and "Should" those that it asks for. */
export type LicenseProgressRecord = {
  licenseId: number
  examResults?: ExamResults
  hasInsights?: boolean
} & Partial<
  Record<
    | `practice${Lesson | 'RequiredMTLs'}${'Is' | 'Should'}`
    | `practice${Lesson}InMinutes`
    | `theories${'Normals' | 'Specials'}${'Is' | 'Should'}`
    /** Percent. */
    | 'theoryProgress'
    | 'practiceProgress'
    | 'totalProgress'
    /** Minutes. */
    | 'normalLessonDuration'
    | 'specialLessonDuration',
    number | null
  >
>

/** A lesson that the student had. */
export interface ProgressLesson {
  id: number
  teacherName: string | null
  /** As it is shown. */
  start: string
  /** Minutes. */
  duration?: number
  simulatorName?: string | null
}

interface ProgressTopic {
  id: number | string
  /** A dotted number such as 1.2a. */
  orderIndex: string
  name: string
  /** The lessons of the topic that the student attended. */
  appointments?: ProgressLesson[]
  /** The topic of the latest of them all. */
  isLastVisitedTopic?: boolean
}

export type PracticeKind =
  'instructions' | 'normals' | 'overlands' | 'highways' | 'nights' | 'manualLessons' | 'simulators' | 'vrs'

/** All that the page of one licence shows. */
export type LicenseEducationProgress = LicenseProgressRecord & {
  practiceSimulatorsIs: number
  practiceVRsIs: number
  theoryTopics: { normals: ProgressTopic[]; specials: ProgressTopic[] }
  practices: Partial<Record<PracticeKind, ProgressLesson[]>>
  /** How the lessons are evaluated; null: they are not. */
  insightsTemplateId: number | null
  insightsAverageScore: number | string
  /** Percent. */
  insightsOverallProgress: number
}
