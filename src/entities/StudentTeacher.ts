/*
 * Links students and teachers, keyed by both ids together.
 */
import { Entity } from './core'
import { id } from './shared'

export class StudentTeacher extends Entity(
  'student_teacher',
  { id: id(), teacher_id: id(), student_id: id() },
  { key: ['student_id', 'teacher_id'] },
) {}
