/*
 * Checks the holiday rules against known dates, by region and by year, then the lists built from
 * them. Days go in as "yyyy-MM-dd" text and regions as arrays of codes, where `BUND` stands for a
 * school without regions.
 */
import { expect, test } from 'vitest'
import { getAllHolidays, getHoliday, getHolidaysForPeriod, isHoliday, regionsOf } from './PublicHolidays'

test.each([
  ['Reformationstag', '2016-10-31', 'BB MV SN ST TH'],
  ['Reformationstag', '2017-10-31', 'BUND BY BE NW'],
  ['Reformationstag', '2018-10-31', 'BB HB HH MV NI SH SN ST TH'],
  ['Buß- und Bettag', '2026-11-18', 'SN'],
  ['Buß- und Bettag', '2023-11-22', 'SN'],
  ['Internationaler Frauentag', '2022-03-08', 'BE'],
  ['Internationaler Frauentag', '2023-03-08', 'BE MV'],
  ['Jahrestag des Volksaufstands', '2028-06-17', 'BE'],
  ['Weltkindertag', '2019-09-20', 'TH'],
  ['Mariä Himmelfahrt', '2026-08-15', 'SL'],
  ['Heilige Drei Könige', '2026-01-06', 'BW BY ST'],
  ['Tag der Deutschen Einheit', '2026-10-03', 'BUND BY HH'],
])('%s on %s is a holiday in %s', (name, day, regions) => {
  // The region stands beside the name so that a failure tells which one of the row is wrong.
  for (const region of regions.split(' ')) expect([region, getHoliday(day, [region])]).toEqual([region, name])
})

// The first two lie a year before their rule's `from`; the others are days that the region does
// not share.
test.each([
  ['2018-03-08', 'BE'],
  ['2018-09-20', 'TH'],
  ['2017-11-22', 'BY'],
  ['2026-01-06', 'BUND'],
  ['2018-10-31', 'BY'],
])('%s is none in %s', (day, region) => expect(getHoliday(day, [region])).toBeUndefined())

// Asked in `BB` because Easter Sunday is a holiday only there.
test.each(['2000-04-23', '2008-03-23', '2019-04-21', '2024-03-31', '2025-04-20', '2026-04-05', '2038-04-25'])(
  'Easter is on %s',
  (day) => expect(getHoliday(day, ['BB'])).toBe('Ostersonntag'),
)

test('a day on which two holidays fall is listed once, and the year in order', () => {
  // In 2008 Easter is 23 March, so Ascension, 39 days later, falls on 1 May.
  const days = getAllHolidays(2008, ['BB']).map(({ date }) => date)
  expect(days.filter((day) => day === '2008-05-01')).toHaveLength(1)
  expect(days).toEqual(days.toSorted())
})

test('copies leave out Sundays and holidays from the week of the day to the Monday after the last one', () => {
  // From Monday 27 April to Monday 11 May: one holiday and two Sundays.
  expect(getHolidaysForPeriod('2026-04-29', 2)).toEqual(['2026-05-01', '2026-05-03', '2026-05-10'])
  expect(getHolidaysForPeriod('2026-05-20', 1)).toEqual(['2026-05-24', '2026-05-25'])
  expect(getHolidaysForPeriod('2026-05-25', 0)).toEqual(['2026-05-25'])
})

test('a school without regions has the holidays of the whole country', () => {
  expect([regionsOf(''), regionsOf(null), regionsOf('BY, BW')]).toEqual([['BUND'], ['BUND'], ['BY', 'BW']])
  expect([isHoliday('2026-10-03', regionsOf('')), isHoliday('2026-01-06', regionsOf(''))]).toEqual([
    true,
    false,
  ])
})
