import { dateFormat, toTheMinute } from '@/helpers/texts'
import { t, tCount } from '@/locales/I18n'
import type { VehicleEntity } from '@/entities/VehicleEntity'
import { kilometres } from './kilometres'

/** Cards of the overview have room for the day alone; the page's own card has a figure also where nothing is known. */
export type Place = 'table' | 'card' | 'page'

function distance(days: number) {
  if (days < 0) return ''
  if (days < 2) return ` (${t(days ? 'tomorrow' : 'today')})`
  return ` (${t('label.in')} ${days} ${tCount('times.day', days)})`
}

/** When a vehicle's next service begins, or how far it may still be driven. */
export function nextService(vehicle: VehicleEntity, place: Place) {
  const from = vehicle.nextServiceAppointmentAt
  if (from) {
    if (place !== 'card' && vehicle.isInService) return { text: t('label.in_service'), isPlanned: true }
    const start = dateFormat(from, place === 'page' ? 'dd.MM.yyyy' : toTheMinute)
    const text = place === 'card' ? start : start + distance(vehicle.numberOfDaysTillNow)
    return { text, isPlanned: true }
  }
  const left = vehicle.nextServiceAppointmentIn ?? 0
  const isAhead = left > 0 || (left === 0 && place === 'page')
  const text = `${isAhead ? `${t('label.in')} ` : ''}${kilometres(Math.abs(left))}${left < 0 ? ` ${t('ago')}` : ''}`
  return { text, isPlanned: false, isOverdue: left < 0 }
}
