/*
 * Answers for theory lessons: a filtered appointment list, a printable attendance sheet, the
 * topics, and the coming lessons on one topic. The first three are for administrators, while the
 * last is left open to other users and relies on visibleTo to narrow what they get. Dates are
 * compared as text, which works because year, month and day stand in that order.
 */
import { find, isChosen, only, type Answers } from './answers'
import { allAppointments, idsOf, visibleTo } from './appointments'
import { german, now } from './dates'
import { pdf } from './pdf'
import { topics } from './reference-data'

const forAdministrators = only(['school-administrator'], {
  'GET /appointments': (request) => {
    // An empty text sorts before any date and '9999' after the dates in use, so a missing bound
    // leaves that side open.
    const { from = '', to = '9999', ids, type, teacher, lessonTypeGroup } = request.query
    return visibleTo(request).filter(
      (one) =>
        one.start.slice(0, 10) >= String(from) &&
        one.start.slice(0, 10) <= String(to) &&
        isChosen(ids, one.id) &&
        isChosen(type, one.type) &&
        isChosen(teacher, one.teacherId) &&
        isChosen(lessonTypeGroup, one.group),
    )
  },

  'GET /appointments/theories/:id/attendance-report': ({ school, params }) => {
    const lesson = find(allAppointments(school), params.id)
    const topic = topics(school).find(({ id }) => id === lesson.theoryTopicId)
    const day = german(lesson.start)
    // An entry counts as present only if it is an object with isPresent set; entries of other
    // kinds are left off the sheet.
    const present = lesson.studentsIds.filter((one) => typeof one === 'object' && one.isPresent)
    // idsOf expects a whole lesson, so it gets a copy holding just those present, and the stored
    // lesson keeps its full list.
    const names = idsOf({ ...lesson, studentsIds: present }).map((id) => find(school.students, id).fullName)
    return pdf('Anwesenheitsliste', [
      `${day}, ${lesson.start.slice(11, 16)} Uhr, ${lesson.duration} Minuten`,
      `Fahrlehrer: ${lesson.teacherName}`,
      `Thema: ${topic?.orderIndex}. ${topic?.title}`,
      '',
      ...names.map((name, index) => `${index + 1}.  ${name}    ______________________________`),
    ])
  },

  'GET /theory-topics': ({ school }) => topics(school),
})

export const theory: Answers = {
  ...forAdministrators,

  /** From a day to the end of its month. */
  'GET /theory-topics/:id/upcoming-appointments': (request) => {
    const { params, query } = request
    const day = String(query.date)
    const moment = now()
    // With the day "2025-05-17", a start must begin with "2025-05" and be no earlier than the
    // 17th, which gives 17 to 31 May. Lessons that have already begun drop out by the comparison
    // with the present moment.
    return visibleTo(request).filter(
      ({ theoryTopicId, start, group }) =>
        String(theoryTopicId) === params.id &&
        group === 'lesson' &&
        start > moment &&
        start.slice(0, 10) >= day &&
        start.startsWith(day.slice(0, 7)),
    )
  },
}
