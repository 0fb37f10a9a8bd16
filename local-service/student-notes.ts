/*
 * Serves the notes on a student, three yes/no marks and the exam organization to administrators
 * and teachers. The seed gives two notes to each student with hasNotes, numbered from the
 * student's id: student 7 gets 70 and 71. Routes find the student by the path, then narrow the
 * school's notes to theirs, and adding or deleting has to keep hasNotes in step.
 */
import {
  add,
  find,
  flag,
  number,
  only,
  records,
  remove,
  require,
  text,
  type Answer,
  type Request,
} from './answers'
import { now } from './dates'
import { examOrganizations } from './people'

/** What staff write about their students. */
export const notes = records((school) =>
  school.students
    .filter(({ hasNotes }) => hasNotes)
    .flatMap(({ id: studentId, createdAt }) =>
      ['Fährt lieber vormittags.', 'Parkt sicher ein, braucht Übung auf der Autobahn.'].map(
        (text, index) => ({ id: studentId * 10 + index, studentId, text, createdAt }),
      ),
    ),
)

const studentOf = ({ school, params }: Request) => find(school.students, params.id)

const notesOf = (request: Request) =>
  notes(request.school).filter(({ studentId }) => studentId === studentOf(request).id)

const textOf = ({ body }: Request) => {
  require(body, 'text')
  return text(body.text)!
}

const mark =
  (name: 'hasGlasses' | 'hasDocumentsComplete' | 'hasDocumentsApproved'): Answer =>
  (request) => {
    studentOf(request)[name] = flag(request.body.status)
  }

export const studentNotes = only(['school-administrator', 'teacher'], {
  'GET /students/:id/notes': notesOf,
  'POST /students/:id/notes': (request) => {
    const student = studentOf(request)
    const createdAt = now()
    // textOf runs before add is called, so if it throws, no note is added and hasNotes stays as it
    // was.
    const note = add(notes(request.school), { studentId: student.id, text: textOf(request), createdAt })
    student.hasNotes = true
    return note
  },
  'PUT /students/:id/notes/:noteId': (request) =>
    Object.assign(find(notesOf(request), request.params.noteId), { text: textOf(request) }),
  'DELETE /students/:id/notes/:noteId': (request) => {
    // Looked up among this student's notes, but removed from the school's list, because notesOf
    // returns a filtered copy.
    remove(notes(request.school), find(notesOf(request), request.params.noteId).id)
    // Counted after the removal: two notes leave true, the last one leaves false.
    studentOf(request).hasNotes = notesOf(request).length > 0
  },

  'GET /cards/students/:id/notes': (request) => {
    const { hasGlasses, hasDocumentsComplete } = studentOf(request)
    return { hasGlasses, hasDocumentsComplete, notesCount: notesOf(request).length }
  },

  'PUT /students/:id/set-has-glasses': mark('hasGlasses'),
  'PUT /students/:id/set-has-documents-complete': mark('hasDocumentsComplete'),
  'PUT /students/:id/set-has-documents-approved': mark('hasDocumentsApproved'),

  'GET /exam-organizations': () => examOrganizations,
  'PATCH /students/:id/set-exam-organization': (request) => {
    const id = number(request.body.examOrganizationId)
    // An id of 0 or null clears the organization without a lookup.
    const examOrganization = id ? find(examOrganizations, id) : null
    Object.assign(studentOf(request), { examOrganizationId: id, examOrganization })
  },
})
