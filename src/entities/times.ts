import { differenceInMinutes, format, parseISO } from 'date-fns'

/** What starts at a time and lasts some minutes. */
export class Timed {
  /** "yyyy-MM-dd HH:mm:ss" */
  declare readonly start: string
  declare readonly duration: number | null

  get startDate() {
    return this.start.slice(0, 10)
  }

  get startTime() {
    return this.start.slice(11, 16)
  }

  get formattedDate() {
    return this.startDate.split('-').reverse().join('.')
  }

  get formattedDateTime() {
    return `${this.formattedDate} ${this.startTime}`
  }

  /** Seconds of the start don't count. */
  get endDate() {
    const end = parseISO(this.start.slice(0, 16))
    // By the clock on the wall: what lasts all day ends at midnight also on the days on which the clock changes.
    end.setMinutes(end.getMinutes() + (this.duration ?? 0))
    return end
  }

  get endTime() {
    return this.start && format(this.endDate, 'HH:mm')
  }
}

/** What keeps a vehicle from driving, from one moment to another. */
export class Occupied {
  declare readonly from: string
  declare readonly to: string

  get start() {
    return this.from
  }

  get parsedStart() {
    return parseISO(this.from)
  }

  get parsedEnd() {
    return parseISO(this.to)
  }

  get date() {
    return this.from.slice(0, 10)
  }

  get duration() {
    return differenceInMinutes(this.parsedEnd, this.parsedStart)
  }
}
