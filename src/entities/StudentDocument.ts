/*
 * Stores documents with a title, a file and an optional creation time.
 */
import { Entity, clientKey, text } from './core'
import { optional } from './shared'

export class StudentDocument extends Entity('studentDocuments', {
  id: clientKey(),
  key: text(),
  title: text(),
  file: text(),
  createdAt: optional(),
}) {}
