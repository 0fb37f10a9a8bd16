import type { RouteRecordRaw } from 'vue-router'
import { anyId } from '@/helpers/query'
import { administrator, frame, page, staff, student } from '@/router/page'

/** Takes the pages that other areas have inside a student's page. */
export const students = (studentPages: RouteRecordRaw[]): RouteRecordRaw[] => [
  frame(
    '/students',
    'students',
    'route.students',
    () => import('./directory/StudentsIndexEntrypoint.vue'),
    staff,
  ),
  {
    ...frame(
      `/students/:id${anyId}`,
      'students.student',
      'route.studentDetails',
      () => import('./profile/Student.vue'),
      { ...staff, parent: 'students' },
    ),
    children: [
      page(
        'agenda',
        'students.student.agenda',
        'route.studentAgenda',
        () => import('./profile/StudentAgenda.vue'),
        { parent: 'students.student' },
      ),
      page(
        'documents',
        'students.student.documents',
        'route.studentDocuments',
        () => import('./documents/StudentDocuments.vue'),
        { parent: 'students.student' },
      ),
      page(
        'notes',
        'students.student.notes',
        'route.studentNotes',
        () => import('./profile/StudentNotes.vue'),
        { parent: 'students.student' },
      ),
      page(
        'finances',
        'students.student.finances',
        'route.studentPayments',
        () => import('./finances/StudentPayments.vue'),
        { parent: 'students.student' },
      ),
      page(
        'finances/overview',
        'students.student.finances.overview',
        'route.studentPaymentsOverview',
        () => import('./finances/StudentPaymentsOverview.vue'),
        { ...administrator, parent: 'students.student' },
      ),
      ...studentPages,
    ],
  },
  frame(
    '/documents',
    'student.documents',
    'route.studentDocuments',
    () => import('./documents/own/StudentDocuments.vue'),
    student,
  ),
]
