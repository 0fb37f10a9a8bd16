/*
 * Answers the calendar's reads out of what `visibleTo` grants, so neither a range nor an id
 * reaches further than that.
 */
import { find, type Answers } from './answers'
import { visibleTo } from './appointments'

export const calendar: Answers = {
  'GET /calendar': (request) => {
    // Both days are included, and the defaults sort before and after any ordinary date.
    // Appointments without an instructor pass the filter by teachers, so theirs is not a way to
    // hide them.
    const { from = '', to = '9999', teachers } = request.query
    return visibleTo(request).filter(
      ({ start, teacherId }) =>
        start.slice(0, 10) >= String(from) &&
        start.slice(0, 10) <= String(to) &&
        (!Array.isArray(teachers) || teacherId === null || teachers.includes(String(teacherId))),
    )
  },
  'GET /calendar/:id': (request) => find(visibleTo(request), request.params.id),
}
