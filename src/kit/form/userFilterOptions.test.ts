/*
 * Checks the grouping, the captions and the order of the people offered in a filter.
 */
import { expect, test } from 'vitest'
import { I18n } from '@/locales/I18n'
import { getUsersFiltersOptionsWithHeaders } from './userFilterOptions'

const user = (fullName: string, active = true, deletedAt: string | null = null) => ({
  id: fullName.length,
  fullName,
  active,
  deletedAt,
})

test('people stand in groups under captions, and no group is empty', () => {
  I18n.install('de', { label: { active: 'Aktiv', inactive: 'Inaktiv', deleted: 'Gelöscht' } })
  const gone = '2026-01-01 10:00:00'
  // A deletion date outweighs the active flag, so both deleted people share a group. "Zoe"
  // precedes "anna" because capitals have lower character codes, and nobody is inactive, so that
  // caption is left out.
  const texts = getUsersFiltersOptionsWithHeaders([
    user('anna'),
    user('Gone and active', true, gone),
    user('Zoe'),
    user('Gone', false, gone),
  ]).map((option) => ('title' in option ? `# ${option.title}` : option.fullName))
  expect(texts).toEqual(['# Aktiv', 'Zoe', 'anna', '# Gelöscht', 'Gone', 'Gone and active'])
  expect(getUsersFiltersOptionsWithHeaders([])).toEqual([])
})
