import type { GroupedStudents, StudentLeaf } from '@/services/StudentsDirectoryApi'

interface Place {
  /** A student may stand in several groups, and a group may be called like a student's id. */
  path: string
  depth: number
  name: string
}

type TreeRow = Place & ({ count: number; isOpen: boolean } | { student: StudentLeaf })

export const nameOf = ({ last_name, first_name }: StudentLeaf) => `${last_name} ${first_name}`

const countOf = (members: GroupedStudents[string]): number =>
  Array.isArray(members)
    ? members.length
    : Object.values(members).reduce((sum, students) => sum + students.length, 0)

/** The rows in sight: groups, and what is in those that are open. */
export function treeRows(
  groups: GroupedStudents,
  isOpen: (path: string) => boolean,
  unnamed: string,
  parent = '',
  depth = 0,
): TreeRow[] {
  return Object.entries(groups).flatMap(([name, members]) => {
    const path = `${parent}/${encodeURIComponent(name)}`
    const group = { path, depth, name: name || unnamed, count: countOf(members), isOpen: isOpen(path) }
    if (!group.isOpen) return [group]
    if (!Array.isArray(members)) return [group, ...treeRows(members, isOpen, unnamed, path, depth + 1)]
    const students = members.map((student) => ({
      path: `${path}/${student.id}`,
      depth: depth + 1,
      name: nameOf(student),
      student,
    }))
    return [group, ...students]
  })
}
