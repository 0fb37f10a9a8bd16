import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { License } from '@/entities/License'
import { VehicleEntity } from '@/entities/VehicleEntity'
import { nextService } from './nextService'
import { listedVehicles } from './overview/listedVehicles'
import { endOfDayPeriod, endOfPeriod, latestValues } from './periods'

beforeEach(() => void vi.useFakeTimers({ now: new Date(2026, 2, 2, 18) }))
afterEach(() => void vi.useRealTimers())

const at = (from: string, to = from) => ({ nextServiceAppointmentAt: from, nextServiceAppointmentTo: to })

test.each([
  [at('2026-03-02 08:00:00', '2026-03-03 12:00:00'), ['In service', '02.03.2026 08:00', 'In service']],
  [at('2026-03-02 20:00:00'), ['02.03.2026 20:00 (Today)', '02.03.2026 20:00', '02.03.2026 (Today)']],
  [at('2026-03-03 08:00:00'), ['03.03.2026 08:00 (Tomorrow)', '03.03.2026 08:00', '03.03.2026 (Tomorrow)']],
  [at('2026-03-04 08:00:00'), ['04.03.2026 08:00 (in 2 days)', '04.03.2026 08:00', '04.03.2026 (in 2 days)']],
  [{ nextServiceAppointmentIn: 300 }, ['in 300 Km', 'in 300 Km', 'in 300 Km']],
  [{ nextServiceAppointmentIn: -120 }, ['120 Km ago', '120 Km ago', '120 Km ago']],
  [{}, ['0 Km', '0 Km', 'in 0 Km']],
])('the next service of %o reads %j in table, card and page', (record, texts) => {
  const vehicle = new VehicleEntity(record)
  expect((['table', 'card', 'page'] as const).map((place) => nextService(vehicle, place).text)).toEqual(texts)
})

test('the latest service comes first upwards, and what has no figure last in both directions', () => {
  const vehicles = [
    { id: 1, name: 'A', currentMileage: null, nextServiceAppointmentIn: 900 },
    { id: 2, name: 'B', currentMileage: 20, ...at('2026-04-01 08:00:00') },
    { id: 3, name: 'C', currentMileage: 10, ...at('2026-05-01 08:00:00') },
  ].map((record) => new VehicleEntity({ ...record, licensesIds: [record.id], teachersIds: [record.id] }))
  const licenses = [new License({ id: 1, groupId: 'auto' }), new License({ id: 2, groupId: 'bus' })]
  const none = { licensesGroups: [], licenses: [], teachers: [] }
  const idsOf = (...[filters, order]: [object, Parameters<typeof listedVehicles>[3]]) =>
    listedVehicles(vehicles, licenses, { ...none, ...filters }, order).map(({ id }) => id)
  expect(idsOf({}, { by: 'nextAppointment', direction: 'asc' })).toEqual([3, 2, 1])
  expect(idsOf({}, { by: 'nextAppointment', direction: 'desc' })).toEqual([2, 3, 1])
  expect(idsOf({}, { by: 'driven', direction: 'desc' })).toEqual([2, 3, 1])
  expect(idsOf({ licensesGroups: ['auto'], licenses: [2] }, null)).toEqual([])
  expect(idsOf({ teachers: [2, 4] }, null)).toEqual([2])
})

test.each([
  ['2026-03-02 10:00', '2026-03-02 09:00', '2026-03-02 10:15'],
  ['2026-03-02 10:00', '2026-03-02 10:00', '2026-03-02 10:00'],
  ['2026-03-02 23:45', '2026-03-02 09:00', '2026-03-03 00:00'],
  ['2026-03-05 10:00', '2026-03-02 09:00', '2026-03-05 10:15'],
])('a service from %s to %s ends %s', (from, to, expected) => {
  const [dateFrom = '', timeFrom = ''] = from.split(' ')
  const [dateTo = '', timeTo = ''] = to.split(' ')
  const end = endOfPeriod({ dateFrom, timeFrom, dateTo, timeTo })
  expect(`${end.dateTo} ${end.timeTo}`).toBe(expected)
})

test('a reservation that begins at the end of its day has no end yet', () => {
  expect([endOfDayPeriod('10:00', '10:00'), endOfDayPeriod('23:45', '09:00')]).toEqual(['10:15', null])
})

test.each([
  ['as others have moved it', '10:00', '14:00-15:00'],
  ['whole, if the user has changed an end of it', '09:00', '10:00-11:00'],
])('a period that is edited is taken %s', (_, from, expected) => {
  const before = { from: '10:00', to: '11:00' }
  const now = { from: '14:00', to: '15:00' }
  const latest = latestValues(now, { before, form: { ...before, from }, period: ['from', 'to'] })
  expect(`${latest.from}-${latest.to}`).toBe(expected)
})
