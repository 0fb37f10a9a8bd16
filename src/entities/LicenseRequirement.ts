import { Entity, boolean, text } from './core'
import { License } from './License'
import { count, ids, key } from './shared'

/** What a student of these licences must complete. */
export class LicenseRequirement extends Entity('LicenseRequirement', {
  id: key(),
  name: text(),
  isDefault: boolean(),
  active: boolean(),
  basicTheories: count(),
  specialTheories: count(),
  overlands: count(),
  highways: count(),
  nights: count(),
  instructions: count(),
  normals: count(),
  theoryExam: boolean(),
  practiceExam: boolean(),
  licenses: ids(),
}) {
  /** Lessons with manual transmission; only B197 asks for them. */
  get mtls() {
    const b197 = License.query().where('name', 'B197').first()
    return b197?.id && this.licenses.includes(b197.id) ? b197.requiredMtl : 0
  }
}
