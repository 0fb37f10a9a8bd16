import { Entity, belongsTo, boolean, money } from './core'
import { count, id, key, optional } from './shared'

/** One licence of one student: exams, education, and what was billed. */
export class LicenseStudent extends Entity(
  'licensesStudent',
  {
    id: key(),
    studentId: id(),
    licenseId: id(),
    student: belongsTo('students', 'studentId'),
    license: belongsTo('licenses', 'licenseId'),
    practiceExamEventId: id(),
    theoryExamEventId: id(),
    practiceExamPassedAt: optional(),
    theoryExamPassedAt: optional(),
    practiceEducationEndedAt: optional(),
    theoryEducationEndedAt: optional(),
    practiceEducationEventId: id(),
    theoryEducationEventId: id(),
    educationSignature: optional(),
    examiningPeriodInWeeks: count(),
    wasBasicAmountFullBilled: boolean(),
    wasBasicAmountPartialBilled: boolean(),
    wasLearningMaterialBilled: boolean(),
    basicAmountPayment: money(),
    partialAmountPayment: money(),
  },
  { relations: [] },
) {}
