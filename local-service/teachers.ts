/*
 * Answers requests for teacher records, from the list and the form choices to creating, changing
 * and deleting them. Each write ends in save, which puts the changes on the record and then
 * carries them over to students and appointments, where copies of the teacher's state are kept.
 * Deleting marks the record with deletedAt and leaves it in the school's array, so lookups go
 * through present to skip it. The routes come in two groups by role, joined at the end with the
 * plain list.
 */
import { officeChoices } from './addresses'
import {
  find,
  flag,
  forbid,
  form,
  isChosen,
  isStaff,
  list,
  number,
  only,
  text,
  type Answers,
  type Request,
} from './answers'
import { allAppointments } from './appointments'
import { now } from './dates'
import { createTeacher, type Teacher } from './people'
import { licenses, vehicles } from './reference-data'
import type { School } from './school'
import { isPhone, isSought, readStaff } from './staff'

const fields = {
  personalId: text,
  color: text,
  licensesIds: list(Number),
  vehiclesIds: list(Number),
  lessonDuration: number,
  studentCanCreatePractice: flag,
  onlyPlaceholdersBooking: flag,
  showStudentsAllTeachersEvents: flag,
  automaticPlaceholder: flag,
}

/** What a form says, checked by the rules of the school. */
function read(request: Request, teacher?: Teacher) {
  const sent = form(request.body, fields)
  const phone = text(request.body.phone)
  // These entries exist only when their rule is broken: an empty phone passes, while a filled one
  // must satisfy isPhone.
  const changes = readStaff(request, teacher, {
    ...(!sent.licensesIds.length && { licensesIds: 'Bitte wählen Sie mindestens eine Klasse.' }),
    ...(phone && !isPhone(phone) && { phone: 'Das ist keine gültige Telefonnummer.' }),
  })
  // The form's own fields are spread last, so they win over equal names from readStaff. The
  // defaults step in for null or undefined alone, so a lesson duration of 0 would stay 0.
  return { ...changes, ...sent, color: sent.color ?? '#EEEEEE', lessonDuration: sent.lessonDuration ?? 45 }
}

/** Students name their instructors. */
function enlist(school: School, { id, active, deletedAt }: Teacher) {
  for (const student of school.students) {
    if (!student.teachersIds.includes(id)) continue
    // Taking the id out first keeps it from appearing twice when an active teacher is saved again:
    // [3, 5] with id 3 becomes [5, 3].
    const others = student.activeTeachersIds.filter((one) => one !== id)
    student.activeTeachersIds = active ? [...others, id] : others
    // A deleted teacher also leaves the student's full list, so later calls skip this student at
    // the check above.
    if (deletedAt) student.teachersIds = student.teachersIds.filter((one) => one !== id)
  }
}

function save({ school }: Request, teacher: Teacher, changes: object): Teacher {
  // The changes must be in place first, because enlist reads active and deletedAt from the teacher
  // and the loop below copies the resulting full name into the appointments.
  Object.assign(teacher, changes)
  enlist(school, teacher)
  for (const one of allAppointments(school))
    if (one.teacherId === teacher.id) one.teacherName = teacher.fullName
  return teacher
}

const present = (school: School) => school.teachers.filter(({ deletedAt }) => !deletedAt)

/** Instructors have their own record alone. */
export function teacherOf({ school, user, params }: Request): Teacher {
  const teacher = find(present(school), params.id)
  // The comparison is by object identity, so it relies on the signed-in teacher being the very
  // object held in school.teachers.
  if (user.type === 'teacher' && user !== teacher) forbid()
  return teacher
}

const ofStaff = only(['school-administrator', 'teacher'], {
  'GET /teachers/formData': ({ school }) => ({
    offices: officeChoices(school),
    licenses: Object.fromEntries(licenses(school).map(({ id, name }) => [id, name])),
    vehicles: Object.fromEntries(
      vehicles(school)
        .filter(({ deletedAt }) => !deletedAt)
        .map(({ id, name }) => [id, name]),
    ),
  }),
  'GET /teachers/:id': teacherOf,
  'PUT /teachers/:id': (request) => {
    const teacher = teacherOf(request)
    const changes = read(request, teacher)
    // Nobody lets themselves in or out.
    return save(request, teacher, request.user === teacher ? { ...changes, active: teacher.active } : changes)
  },
})

const ofOffice = only(['school-administrator'], {
  'POST /teachers': (request) => {
    const { school } = request
    // The form is read before a teacher is made and pushed, so a refused form leaves no
    // half-filled record in the list.
    const changes = read(request)
    // The count includes deleted teachers, as they stay in the array: with 12 records, 3 of them
    // deleted, the number passed is 13.
    const teacher = createTeacher(school.teachers.length + 1, () => 0)
    school.teachers.push(teacher)
    const createdAt = now()
    return save(request, teacher, { ...changes, createdAt, username: changes.email.toLowerCase() })
  },
  'DELETE /teachers/:id': (request) => {
    const deletedAt = now()
    // With active false and deletedAt set together, enlist drops the teacher from both lists of
    // each student who had them.
    save(request, teacherOf(request), { deletedAt, active: false, tokens: [] })
  },
  'PUT /teachers/:id/make-active': (request) => {
    save(request, teacherOf(request), { active: flag(request.body.active) })
  },
})

export const teachers: Answers = {
  'GET /teachers': (request) => {
    const { school, query } = request
    const found = present(school).filter(({ id }) => isChosen(query.teachers, id))
    // The search text counts for staff alone; others get the chosen teachers whatever they typed.
    return isStaff(request) ? found.filter((one) => isSought(one, query.searchText)) : found
  },
  ...ofStaff,
  ...ofOffice,
}
