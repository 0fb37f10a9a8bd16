/*
 * Checks which rows `treeRows` gives for nested groups, in what order and with which counts.
 */
import { expect, test } from 'vitest'
import { treeRows } from './treeRows'

const student = (id: number) => ({ id, first_name: 'Ada', last_name: `Nr. ${id}`, active: true })
/**
 * The third id equals the name of a group, and this student stands in several groups.
 */
const [one, two, three] = [student(1), student(2), student(2024)]
const groups = {
  Mai: [one, three],
  2024: { Juni: [one, two], '': [three] },
  2023: [three],
  '': [two],
}

test('groups come with their counts, numbers first, and open into groups and students', () => {
  // '/2024/' is the nameless group inside 2024, since its empty name adds nothing after the slash.
  const open = new Set(['/2024', '/2024/', '/Mai'])
  const rows = treeRows(groups, (path) => open.has(path), 'No data')
  expect(rows.map((row) => `${' '.repeat(row.depth)}${row.name}${'count' in row ? ` (${row.count})` : ''}`))
    .toMatchInlineSnapshot(`
      [
        "2023 (1)",
        "2024 (3)",
        " Juni (2)",
        " No data (1)",
        "  Nr. 2024 Ada",
        "Mai (2)",
        " Nr. 1 Ada",
        " Nr. 2024 Ada",
        "No data (1)",
      ]
    `)
  // Paths must stay unique even where a student is listed twice.
  expect(new Set(rows.map(({ path }) => path)).size).toBe(rows.length)
})
