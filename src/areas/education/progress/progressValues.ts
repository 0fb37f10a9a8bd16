import { t } from '@/locales/I18n'
import type { Lesson, LicenseProgressRecord } from '@/services/LicenseEducationProgress'

type Kind = `practice${Lesson | 'RequiredMTLs'}` | `theories${'Normals' | 'Specials'}`

const special = ['practiceOverlands', 'practiceHighways', 'practiceNights'] as const
const theories = ['theoriesNormals', 'theoriesSpecials'] as const

export const lessonsDone = (progress: LicenseProgressRecord, kind: Kind) => progress[`${kind}Is`] ?? 0
export const lessonsAsked = (progress: LicenseProgressRecord, kind: Kind) => progress[`${kind}Should`] ?? 0

const ratio = (done: number, asked: number) => (asked ? `${done}/${asked}` : t('label.not_required'))

/** Several kinds together, where lessons of one can't make up for another. */
function together(
  progress: LicenseProgressRecord,
  kinds: readonly Kind[],
  count = (lessons: number) => lessons,
) {
  const sum = (value: (kind: Kind) => number) => kinds.reduce((total, kind) => total + value(kind), 0)
  return {
    done: sum((kind) => count(Math.min(lessonsDone(progress, kind), lessonsAsked(progress, kind)))),
    asked: sum((kind) => lessonsAsked(progress, kind)),
  }
}

export const theoriesTogether = (progress: LicenseProgressRecord) => together(progress, theories)
export const specialsTogether = (progress: LicenseProgressRecord) => together(progress, special)

/** "13/16" */
export function theorySummary(progress: LicenseProgressRecord): string {
  const { done, asked } = theoriesTogether(progress)
  return ratio(done, asked)
}

/** All that was attended, also beyond what is asked: "14/12" */
export const theoryLine = (progress: LicenseProgressRecord, kind: (typeof theories)[number]) =>
  ratio(lessonsDone(progress, kind), lessonsAsked(progress, kind))

/** Whole lessons alone: "5/9" */
export function specialsSummary(progress: LicenseProgressRecord): string {
  const { done, asked } = together(progress, special, Math.floor)
  return ratio(done, asked)
}

/** Whole lessons; one that has only begun is "<1". */
export function lessonsAmount(progress: LicenseProgressRecord, kind: `practice${Lesson}`): string {
  if (!progress[`${kind}InMinutes`]) return '0'
  const done = lessonsDone(progress, kind)
  return done < 1 ? '<1' : String(Math.floor(done))
}

export const percentOf = (done: number, asked: number) => (asked ? (done / asked) * 100 : 0)

/** How far one kind of lessons is, in whole percent; what isn't asked for has `unasked`. */
export function kindPercent(progress: LicenseProgressRecord, kind: Kind, unasked = 0): number {
  const asked = lessonsAsked(progress, kind)
  return asked ? Math.round(percentOf(Math.min(lessonsDone(progress, kind), asked), asked)) : unasked
}
