/*
 * Makes up practice exams for a school's instructors and sums them up for its administrators in
 * two ways. Both handlers read the list from `results`, newest first, and neither changes it. The
 * table narrows that list with `matching` and then builds and sorts one row per teacher, while the
 * yearly view splits one teacher's exams by month. Dates are strings with the year first, so
 * slicing and comparing text replaces date arithmetic.
 */
import type { ExamStatisticsFilters, FailedExam } from '../src/services/ExamStatisticsApi'
import { isChosen, list, only, records, type Request } from './answers'
import { alphabet, dice, inTurn } from './people'
import { licenses } from './reference-data'

interface Result extends FailedExam {
  teacherId: number
  licenseId: number
  hasPassed: boolean
}

const years = 5
const reasons = [
  'Vorfahrt missachtet',
  'Schulterblick vergessen',
  'Zu schnell gefahren',
  'Einparken misslungen',
]

/** The practice exams of the last years: up to five a month for each instructor, of which most were passed. */
const results = records((school): Result[] => {
  const roll = dice(31)
  const now = new Date()
  return school.teachers
    .flatMap((teacher) =>
      Array.from({ length: years * 12 }, (_, monthsAgo) => {
        // The minus one leaves the current month out. In March, 0 gives February and 2 gives
        // December, because Date carries a negative month into the year before.
        const month = new Date(now.getFullYear(), now.getMonth() - monthsAgo - 1, 1)
        return Array.from({ length: 1 + roll(5) }, (): Result => {
          const licenseId = inTurn(teacher.licensesIds, roll(teacher.licensesIds.length))
          const date = new Date(month.getFullYear(), month.getMonth(), 1 + roll(28), 8 + roll(8))
          // The bar for `hasPassed` depends on the instructor: with rolls from 0 to 9, instructor
          // 4 passes at 2 or more, but instructor 3 needs at least 5.
          return {
            id: roll(1_000_000_000),
            teacherId: teacher.id,
            licenseId,
            date: date.toLocaleString('sv-SE').replace(' ', 'T'),
            hasPassed: roll(10) >= 2 + (teacher.id % 4),
            studentName: inTurn(school.students, roll(school.students.length)).fullName,
            licenseName: licenses(school).find(({ id }) => id === licenseId)!.name,
            reason: inTurn(reasons, roll(reasons.length)),
          }
        })
      }).flat(),
    )
    .sort((one, other) => other.date.localeCompare(one.date))
})

function matching({ school, query }: Request) {
  const { dates = [], ...sent } = (query.filters ?? {}) as ExamStatisticsFilters
  // Sorting lets the range arrive in either order, and a single date stands for that one day.
  // Without dates `first` is undefined, which switches the date test off. Both ends of the range
  // count.
  const [first, last = first] = dates.toSorted()
  const groupOf = new Map(licenses(school).map(({ id, groupId }) => [id, groupId]))
  return results(school).filter(
    ({ date, licenseId }) =>
      (!first || (date.slice(0, 10) >= first && date.slice(0, 10) <= last!)) &&
      isChosen(sent.licenses, licenseId) &&
      isChosen(sent.licensesGroups, groupOf.get(licenseId)),
  )
}

export const examStatistics = only(['school-administrator'], {
  'GET /exam-statistics': (request) => {
    const { school, query } = request
    const chosen = list(Number)((query.filters as ExamStatisticsFilters | undefined)?.teachers)
    const found = matching(request)
    // Teachers asked for by id are shown even if deleted. Without a choice the deleted ones stay
    // out.
    const rows = school.teachers
      .filter(({ id, deletedAt }) => (chosen.length ? chosen.includes(id) : !deletedAt))
      .map(({ id, fullName }) => {
        const exams = found.filter(({ teacherId }) => teacherId === id)
        const failed = exams.filter(({ hasPassed }) => !hasPassed)
        // 7 passed of 9 give a rate of 78. Without exams the rate is 0, which avoids dividing by
        // zero.
        const passed = exams.length - failed.length
        return {
          teacherId: id,
          name: fullName,
          passRate: exams.length && Math.round((passed / exams.length) * 100),
          passed,
          failed: failed.length,
          failedList: failed.map(({ id, date, studentName, licenseName, reason }) => ({
            id,
            date,
            studentName,
            licenseName,
            reason,
          })),
        }
      })
    // The first sort key counts. Any other key than the two below keeps the order of the teachers,
    // though `desc` still reverses it.
    const [[by, order] = []] = Object.entries((query.sort ?? {}) as Record<string, string>)
    if (by === 'name') rows.sort((one, other) => alphabet.compare(one.name, other.name))
    if (by === 'passRate') rows.sort((one, other) => one.passRate - other.passRate)
    return order === 'desc' ? rows.reverse() : rows
  },
  'GET /exam-statistics/:id/:year': ({ school, params }) => {
    const exams = results(school).filter(
      ({ teacherId, date }) => teacherId === Number(params.id) && date.startsWith(`${params.year}-`),
    )
    // Two-digit months sort correctly as text. A month without exams gets no entry.
    const months = [...new Set(exams.map(({ date }) => date.slice(5, 7)))].sort()
    return months.map((month) => {
      const own = exams.filter(({ date }) => date.slice(5, 7) === month)
      const passed = own.filter(({ hasPassed }) => hasPassed).length
      return { month, passed, failed: own.length - passed }
    })
  },
})
