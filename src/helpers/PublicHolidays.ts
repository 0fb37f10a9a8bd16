import { addDays, getISODay, startOfISOWeek } from 'date-fns'
import { dayOf, daysFromTo, plusDays, startOf, type Day } from './days'

interface Rule {
  name: string
  /** "MM-dd", days after Easter Sunday, or how the day is found in a year. */
  on: string | number | ((year: number) => Day)
  /** The federal states that have it; all when left out. */
  regions?: string
  from?: number
  /** The only years. */
  in?: number[]
}

/** The Wednesday before 23 November. */
function dayOfRepentance(year: number): Day {
  const limit = new Date(year, 10, 22)
  return dayOf(addDays(limit, -((getISODay(limit) + 4) % 7)))
}

const rules: Rule[] = [
  { name: 'Neujahr', on: '01-01' },
  { name: 'Heilige Drei Könige', on: '01-06', regions: 'BW BY ST' },
  { name: 'Internationaler Frauentag', on: '03-08', regions: 'BE', from: 2019 },
  { name: 'Internationaler Frauentag', on: '03-08', regions: 'MV', from: 2023 },
  { name: 'Karfreitag', on: -2 },
  { name: 'Ostersonntag', on: 0, regions: 'BB' },
  { name: 'Ostermontag', on: 1 },
  { name: 'Tag der Arbeit', on: '05-01' },
  { name: 'Tag der Befreiung', on: '05-08', regions: 'BE', in: [2020, 2025] },
  { name: 'Christi Himmelfahrt', on: 39 },
  { name: 'Pfingstsonntag', on: 49, regions: 'BB' },
  { name: 'Pfingstmontag', on: 50 },
  { name: 'Jahrestag des Volksaufstands', on: '06-17', regions: 'BE', in: [2028] },
  { name: 'Fronleichnam', on: 60, regions: 'BW BY HE NW RP SL' },
  { name: 'Mariä Himmelfahrt', on: '08-15', regions: 'SL' },
  { name: 'Weltkindertag', on: '09-20', regions: 'TH', from: 2019 },
  { name: 'Tag der Deutschen Einheit', on: '10-03' },
  { name: 'Reformationstag', on: '10-31', in: [2017] },
  { name: 'Reformationstag', on: '10-31', regions: 'BB MV SN ST TH' },
  { name: 'Reformationstag', on: '10-31', regions: 'HB HH NI SH', from: 2018 },
  { name: 'Allerheiligen', on: '11-01', regions: 'BW BY NW RP SL' },
  { name: 'Buß- und Bettag', on: dayOfRepentance, regions: 'SN' },
  { name: '1. Weihnachtstag', on: '12-25' },
  { name: '2. Weihnachtstag', on: '12-26' },
]

/** Easter Sunday of the Gregorian calendar, by the rule of Gauss as Lichtenberg completed it. */
function easter(year: number): Day {
  const century = Math.floor(year / 100)
  const moon = 15 + Math.floor((3 * century + 3) / 4) - Math.floor((8 * century + 13) / 25)
  const sun = 2 - Math.floor((3 * century + 3) / 4)
  const phase = (19 * (year % 19) + moon) % 30
  const shift = Math.floor((phase + Math.floor((year % 19) / 11)) / 29)
  const fullMoon = 21 + phase - shift
  const firstSunday = 7 - ((year + Math.floor(year / 4) + sun) % 7)
  const march = fullMoon + 7 - ((fullMoon - firstSunday) % 7)
  return dayOf(new Date(year, 2, march))
}

export interface Holiday {
  date: Day
  name: string
  regions: string[] | undefined
}

const years = new Map<number, Holiday[]>()

function holidaysOf(year: number): Holiday[] {
  let list = years.get(year)
  if (list) return list
  const sunday = easter(year)
  const dateOf = ({ on }: Rule) =>
    typeof on === 'string' ? `${year}-${on}` : typeof on === 'number' ? plusDays(sunday, on) : on(year)
  list = rules
    .filter((rule) => year >= (rule.from ?? 0) && (rule.in?.includes(year) ?? true))
    .map((rule) => ({ date: dateOf(rule), name: rule.name, regions: rule.regions?.split(' ') }))
    .sort((one, other) => one.date.localeCompare(other.date))
  years.set(year, list)
  return list
}

const wholeCountry = ['BUND']

/** The codes in a school's setting, joined there by ", ". A school without any has the holidays of the whole country. */
export function regionsOf(setting: string | null | undefined): string[] {
  return setting ? setting.split(', ') : wholeCountry
}

/** The public holidays of a year in the whole country and in the regions, earliest first. */
export function getAllHolidays(year: number, regions: readonly string[] = wholeCountry): Holiday[] {
  return holidaysOf(year)
    .filter((holiday) => !holiday.regions || holiday.regions.some((region) => regions.includes(region)))
    .filter(({ date }, index, all) => date !== all[index - 1]?.date)
}

/** The German name of the day's public holiday. */
export function getHoliday(day: Day, regions?: readonly string[]): string | undefined {
  return getAllHolidays(Number(day.slice(0, 4)), regions).find(({ date }) => date === day)?.name
}

/** Nobody drives on Sundays either. */
export function isHoliday(day: Day, regions?: readonly string[]): boolean {
  return getISODay(startOf(day)) === 7 || getHoliday(day, regions) !== undefined
}

/** The holidays from the Monday of the day's week to the Monday that comes `weeks` later. */
export function getHolidaysForPeriod(day: Day, weeks: number, regions?: readonly string[]): Day[] {
  const monday = dayOf(startOfISOWeek(startOf(day)))
  return daysFromTo(monday, plusDays(monday, weeks * 7)).filter((one) => isHoliday(one, regions))
}

/** The holidays that stay free when a week is copied to the `weeks` that follow it, the last one included. */
export const holidaysOfCopies = (day: Day, weeks: number, regions: readonly string[]) =>
  getHolidaysForPeriod(day, weeks + 1, regions)
