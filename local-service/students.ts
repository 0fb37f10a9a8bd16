import { Refusal, find, type Answers } from './answers'
import { isLinked } from './families'

export const students: Answers = {
  'GET /students/:id': ({ school, user, studentId, params }) => {
    const id = Number(params.id)
    const isStaff = user.type === 'school-administrator' || user.type === 'teacher'
    if (!isStaff && id !== studentId && !isLinked(school, user, id))
      throw new Refusal(403, 'Dazu haben Sie keine Berechtigung.')
    return find(school.students, id)
  },
}
