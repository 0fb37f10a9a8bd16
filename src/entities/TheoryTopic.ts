import { Entity, boolean, clientKey, text, value } from './core'
import { ids, startedAt } from './shared'

export class TheoryTopic extends Entity('theoryTopics', {
  loading: boolean(),
  id: clientKey<number>(),
  title: text(),
  /** "basic", or anything else for the topics of single licences. */
  type: text(),
  licensesIds: ids(),
  /** A dotted number such as 1.2a. */
  orderIndex: text(),
  createdAt: value<string>(startedAt),
}) {}
