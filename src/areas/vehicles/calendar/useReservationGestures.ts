/*
 * Turns mouse presses on the rows of the vehicles' day into new or changed reservations. A press
 * on a stored reservation holds it to be moved or resized, a press elsewhere in a row draws a new
 * period, and a service takes no press. While the pointer moves, the period in hand lives in the
 * reservation store's tempReservationPeriod. The release decides: a drawn period or a mere click
 * goes to the dialog, a changed one is checked against the day's other uses and sent at once
 * through useInstantChange.
 */
import { useInstantChange } from '@/composables/useInstantChange'
import { usePointer } from '@/composables/usePointer'
import { Reservation, TeacherEntity } from '@/entities'
import { drawnSpan, isDrag, movedStart, resizedSpan, type Point } from '@/helpers/drag'
import { idIn } from '@/helpers/query'
import { dayLength, timeText } from '@/helpers/wallClock'
import { VehiclesApi } from '@/services/VehiclesApi'
import type { ReservationOpening } from '../reservations/VehicleReservationDialog.vue'
import { dayUses } from './dayRecords'
import { useVehiclesCalendarStore } from './useVehiclesCalendarStore'
import {
  fixedEndTime,
  useVehiclesReservationStore,
  type ReservationPeriod,
} from './useVehiclesReservationStore'
import { checkForOverlaps, partOf } from './vehicleUse'

/** Reservations begin and end on quarters of an hour. */
const quarter = 15

const pointOf = ({ clientX, clientY }: MouseEvent): Point => ({ x: clientX, y: clientY })
/**
 * Looks from the target upwards for the nearest element with the data attribute. An attribute
 * without a value gives an empty string, so callers that ask for mere presence compare with
 * undefined.
 */
const found = ({ target }: Event, name: string) =>
  (target as Element).closest?.<HTMLElement>(`[data-${name}]`)?.dataset[name]

/** The minute of the day under a point of a row, also while it scrolls. */
const minuteIn = (row: Element) => (x: number) => {
  // Measured anew at each call. In a row 1200 pixels wide that begins at 200, x = 800 gives 600 /
  // 1200 * 1440 = 720, which is noon; a point beside the row gives a minute below 0 or above 1440.
  const { left, width } = row.getBoundingClientRect()
  return ((x - left) / width) * dayLength
}

/** Reservations are drawn, moved and resized with the mouse. What hardly moves is a click, and opens the dialog. */
export function useReservationGestures(open: (opening: ReservationOpening) => unknown) {
  const calendar = useVehiclesCalendarStore()
  const reservation = useVehiclesReservationStore()
  const follow = usePointer()
  const { change, isBusyWith } = useInstantChange(Reservation, {
    // Takes moments such as "2030-03-05 10:00:00" apart into "2030-03-05" and "10:00". The date
    // comes from the start alone, as a period in hand lies on one day. The instructor is read from
    // the record, because no gesture changes it.
    send: ({ id, teacherId }: Reservation, { vehicleId, from = '', to = '' }) =>
      VehiclesApi.updateReservation(vehicleId!, id, {
        date: from.slice(0, 10),
        timeFrom: from.slice(11, 16),
        timeTo: to.slice(11, 16),
        teacherId,
      }),
  })
  // The store begins with a function that answers false for every id; this one takes its place.
  reservation.isSaving = isBusyWith

  /** After the click that ends the press: it would close the dialog again. */
  const openDialog = (opening: ReservationOpening) => setTimeout(() => open(opening))

  function draw(press: MouseEvent, row: HTMLElement) {
    const vehicleId = Number(row.dataset.vehicle)
    const minuteAt = minuteIn(row)
    const start = minuteAt(press.clientX)
    // There is a span from the press on, so a release without any movement still has a period for
    // the dialog.
    let span = drawnSpan(start, start, quarter)
    const show = () =>
      (reservation.tempReservationPeriod = {
        id: null,
        vehicleId,
        teacherId: null,
        teacherName: null,
        ...span,
      })
    show()
    follow({
      move({ clientX }) {
        span = drawnSpan(start, minuteAt(clientX), quarter)
        show()
      },
      // What was drawn stays in sight until the dialog closes.
      release() {
        // Undefined if the drawing begins in the day's last quarter: 23:45 to 24:00 opens the
        // dialog with a start and no end, while 22:00 to 24:00 opens it with 23:45.
        const end = fixedEndTime(span)
        const from = `${calendar.date} ${timeText(span.from)}`
        openDialog({ vehicleId, from, to: end && `${calendar.date} ${end}` })
      },
    })
  }

  function hold(press: MouseEvent, row: HTMLElement, stored: Reservation) {
    const { id, teacherId, teacherName } = stored
    const held: ReservationPeriod = {
      id,
      teacherId,
      teacherName,
      vehicleId: stored.vehicleId!,
      ...partOf(stored, calendar.date),
    }
    // Set if the press was on one of the reservation's ends, which resizes it; undefined moves it
    // as a whole.
    const end = found(press, 'end') as 'from' | 'to' | undefined
    // Whoever no longer teaches here has no vehicles to move it to: it can only be opened.
    const teacher = TeacherEntity.find(teacherId)
    const minuteAt = minuteIn(row)
    const start = minuteAt(press.clientX)

    // Reckons from the held period and the pressed minute, not from the previous move, so that
    // rounding does not add up. Held from 600 to 690 and pulled by 45 minutes, 645 goes to
    // movedStart, and the end follows 90 minutes after whatever start that returns.
    function movedTo(event: MouseEvent): ReservationPeriod {
      const shift = minuteAt(event.clientX) - start
      if (end) return { ...held, ...resizedSpan(held, end, held[end] + shift, quarter) }
      const duration = held.to - held.from
      const from = movedStart(held.from + shift, duration, quarter)
      // Over a row that the instructor may not have, or over none, it stays with the vehicle it
      // had last. The teacher is known here, because move asks for it before it calls this.
      const over = idIn(found(event, 'vehicle'))
      const last = reservation.tempReservationPeriod?.vehicleId ?? held.vehicleId
      const vehicleId = over && teacher!.vehiclesIds.includes(over) ? over : last
      return { ...held, vehicleId, from, to: from + duration }
    }

    follow({
      move(event) {
        // Compares with the press itself, so a pointer that returns to it drops the change again.
        const isMoved = teacher !== null && isDrag(pointOf(press), pointOf(event))
        reservation.tempReservationPeriod = isMoved ? movedTo(event) : null
        reservation.validVehiclesIds = isMoved && !end ? teacher.vehiclesIds : []
      },
      release(event) {
        // Must be read before letGo, which clears it. It is null after a drag if the instructor
        // was not found, and then nothing happens.
        const period = reservation.tempReservationPeriod
        reservation.letGo()
        if (!isDrag(pointOf(press), pointOf(event)))
          openDialog({ vehicleId: held.vehicleId, reservationId: id })
        else if (period) updateReservation(held, period)
      },
    })
  }

  function updateReservation(held: ReservationPeriod, period: ReservationPeriod) {
    const { vehicleId, from } = period
    const end = fixedEndTime(period)
    // Others may have deleted it while it was held.
    const stored = Reservation.find(held.id)
    const isSame = vehicleId === held.vehicleId && from === held.from && period.to === held.to
    // Keeps the id and the instructor, by which checkForOverlaps passes over the reservation
    // itself and its instructor's own lessons.
    const use = { ...period, kind: 'reservation' as const, vehiclesIds: [vehicleId] }
    // Giving up needs no undoing: the record is still unchanged, and letGo has already cleared the
    // period in hand.
    if (!stored || !end || isSame || checkForOverlaps(use, vehicleId, dayUses('reservation'))) return
    const momentOf = (time: string) => `${calendar.date} ${time}:00`
    void change(stored.id, { vehicleId, from: momentOf(timeText(from)), to: momentOf(end) })
  }

  function press(event: MouseEvent) {
    const row = (event.target as Element).closest<HTMLElement>('[data-vehicle]')
    if (!row || found(event, 'service') !== undefined) return
    const stored = Reservation.find(idIn(found(event, 'reservation')))
    if (stored) hold(event, row, stored)
    else draw(event, row)
  }

  /** Keys press nothing, but click. */
  function click(event: MouseEvent) {
    // A click by the mouse has a detail of 1 or more and was dealt with at the release; one by a
    // key has 0. Without this check a mouse click would open the dialog twice.
    const stored = event.detail ? null : Reservation.find(idIn(found(event, 'reservation')))
    if (stored) openDialog({ vehicleId: stored.vehicleId!, reservationId: stored.id })
  }

  return { press, click }
}
