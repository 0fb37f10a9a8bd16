/*
 * Names the kinds of vehicle expenses and offers them as choices with translated titles.
 */
import { t } from '@/locales/I18n'

/** What a school pays for its vehicles. */
export const VehicleExpenseTypes = [
  'MAINTENANCE_AND_SERVICING',
  'INSURANCE_PREMIUMS',
  'REGISTRATION_FEES',
  'ANNUAL_TAX',
  'INSPECTION_FEES',
  'WIPER_REPLACEMENT',
  'CAR_WASH_DETAILING',
  'PARKING_FEES_TOLLS',
  'DEPRECIATION_AMORTIZATION',
  'LEASING_FINANCING',
  'EMERGENCY_ROADSIDE_ASSIST',
  'UPGRADES_MODIFICATIONS',
  'SPARE_PARTS_STORAGE',
  'OTHER',
] as const

/**
 * A function, so that titles are translated at each call and not once when the module loads.
 */
export const expenseTypeOptions = () =>
  VehicleExpenseTypes.map((value) => ({ value, title: t(`vehicleExpenseType.${value}`) }))
