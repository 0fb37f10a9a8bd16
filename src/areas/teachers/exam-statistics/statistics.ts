import { endOfMonth, startOfMonth, subMonths } from 'date-fns'
import { License } from '@/entities/License'
import { LicenseGroup } from '@/entities/LicenseGroup'
import { dayOf, dayText, type Day } from '@/helpers/days'
import type { AppliedFilter } from '@/helpers/filters'
import { t } from '@/locales/I18n'
import type { ExamStatisticsFilters, MonthStatistics } from '@/services/ExamStatisticsApi'

/** The first and the last day of the month before this one. */
export function previousMonth(now = new Date()): Day[] {
  const month = subMonths(now, 1)
  return [startOfMonth(month), endOfMonth(month)].map(dayOf)
}

export function chipsOf(
  { dates = [], licensesGroups = [], licenses = [], teachers = [] }: ExamStatisticsFilters,
  names: ReadonlyMap<number, { fullName: string }>,
): AppliedFilter<ExamStatisticsFilters>[] {
  return [
    ...(dates.length ? [{ key: 'dates' as const, text: dates.map(dayText).join('\u00a0-\u00a0') }] : []),
    ...LicenseGroup.all()
      .filter(({ id }) => licensesGroups.includes(id))
      .map(({ id, name }) => ({ key: 'licensesGroups' as const, id, text: name })),
    ...License.findIn(licenses).map(({ id, name }) => ({ key: 'licenses' as const, id, text: name })),
    // Their names may still be on the way.
    ...teachers.map((id) => ({ key: 'teachers' as const, id, text: names.get(id)?.fullName ?? '…' })),
  ]
}

const passedColor = '#00435e'
const failedColor = '#ff5252'

/** As a pie chart takes them. */
export const slicesOf = ({ passed, failed }: { passed: number; failed: number }) => [
  { label: t('label.passed'), value: passed, color: passedColor },
  { label: t('label.failed'), value: failed, color: failedColor },
]

export const monthNumbers = Array.from({ length: 12 }, (_, index) => String(index + 1).padStart(2, '0'))

/** A year by its months, and its sums; the pass rate in percent. */
export function yearOf(months: readonly MonthStatistics[]) {
  const valuesOf = (figure: 'passed' | 'failed') =>
    monthNumbers.map((number) => months.find(({ month }) => month === number)?.[figure] ?? 0)
  const sumOf = (values: number[]) => values.reduce((sum, value) => sum + value, 0)
  const [passedByMonth, failedByMonth] = [valuesOf('passed'), valuesOf('failed')]
  const [passed, failed] = [sumOf(passedByMonth), sumOf(failedByMonth)]
  const total = passed + failed
  return { passedByMonth, failedByMonth, passed, failed, total, passRate: total && (passed / total) * 100 }
}
