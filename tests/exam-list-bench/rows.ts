import type { ExamListRow } from '@/services/ExamListApi'

/** Students who are ready for an exam. */
export const examRows = (count: number) =>
  Array.from({ length: count }, (_, index): ExamListRow => ({
    student_id: index,
    license_id: 1,
    studentName: `Student ${index}`,
    licenseName: 'B',
    score: count - index,
    score_breakdown: {},
    examining_period_in_weeks: 1 + (index % 50),
    theoryExamRequired: true,
    practiceExamRequired: true,
    examOrganization: 'TÜV Nord',
    progress: {
      licenseId: 1,
      practiceProgress: index % 101,
      practiceNormalsIs: index % 12,
      practiceNormalsShould: 10,
      practiceOverlandsIs: index % 6,
      practiceOverlandsShould: 5,
      practiceHighwaysIs: index % 5,
      practiceHighwaysShould: 4,
      practiceNightsIs: index % 4,
      practiceNightsShould: 3,
      examResults: { theoryExamsCount: 1, practiceExamsCount: 0 },
    },
  }))
