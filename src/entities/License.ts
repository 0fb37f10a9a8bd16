import { Entity, boolean, money, text } from './core'
import { count, key, optional } from './shared'

/** A driving-licence class. */
export class License extends Entity('licenses', {
  id: key(),
  name: text(),
  icon: text(),
  order: count(),
  price: money(),
  groupId: optional<string | number>(),
  /** Lessons with manual transmission that the class asks for. */
  requiredMtl: optional<number>(),
  forPractice: boolean(),
  forTheory: boolean(),
  forTheoryExam: boolean(),
  forSimulation: boolean(),
}) {
  get isB197() {
    return this.name === 'B197'
  }

  get hasExam() {
    return this.forTheoryExam || this.forPractice
  }
}
