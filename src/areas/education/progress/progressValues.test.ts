import { expect, test } from 'vitest'
import { t } from '@/locales/I18n'
import type { LicenseProgressRecord } from '@/services/LicenseEducationProgress'
import * as values from './progressValues'

const licence: LicenseProgressRecord = {
  licenseId: 1,
  theoriesNormalsIs: 14,
  theoriesNormalsShould: 12,
  theoriesSpecialsIs: 1,
  theoriesSpecialsShould: 4,
  practiceOverlandsIs: 3.5,
  practiceOverlandsShould: 4,
  practiceHighwaysIs: 2,
  practiceHighwaysShould: 2,
  practiceNightsIs: 0,
  practiceNightsShould: 3,
  practiceInstructionsIs: 0.5,
  practiceInstructionsInMinutes: 22,
  practiceNormalsIs: 2.75,
  practiceNormalsInMinutes: 124,
}
const nothing: LicenseProgressRecord = { licenseId: 1 }

test.for<[string, unknown, unknown]>([
  ['topics of both kinds, none for another', values.theorySummary(licence), '13/16'],
  ['topics of one kind, all that were attended', values.theoryLine(licence, 'theoriesNormals'), '14/12'],
  ['special drives on the card', values.specialsSummary(licence), '5/9'],
  ['special drives on the start page', values.specialsTogether(licence), { done: 5.5, asked: 9 }],
  ['a begun lesson', values.lessonsAmount(licence, 'practiceInstructions'), '<1'],
  ['whole lessons', values.lessonsAmount(licence, 'practiceNormals'), '2'],
  ['no lesson', values.lessonsAmount(licence, 'practiceNights'), '0'],
  ['one kind in percent', values.kindPercent(licence, 'practiceOverlands'), 88],
  ['more than is asked', values.kindPercent(licence, 'theoriesNormals'), 100],
  ['nothing asked: topics', values.theorySummary(nothing), t('label.not_required')],
  ['nothing asked: special drives', values.specialsSummary(nothing), t('label.not_required')],
  ['nothing asked: a full ring', values.kindPercent(nothing, 'practiceNights', 100), 100],
])('%s', ([, shown, expected]) => expect(shown).toEqual(expected))
