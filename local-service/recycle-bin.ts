/*
 * Lists and counts what a school has deleted: students, appointments and vehicles. Records with a
 * `deletedAt` are picked out, sorted by it, narrowed by the filters of the query and then handed
 * to `page` with a function that shapes a row for the client. The counts use the same selection as
 * the lists, but without filters. Nothing is restored or removed here.
 */
import { formatDistanceToNow, parseISO } from 'date-fns'
import { de } from 'date-fns/locale'
import type { DeletedAppointment } from '../src/services/AppointmentsApi'
import type { DeletedStudent } from '../src/services/StudentsApi'
import type { DeletedVehicle } from '../src/services/VehiclesApi'
import { isChosen, list, only, page, text } from './answers'
import { isDeletedForGood } from './appointment-details'
import { allAppointments, endOf } from './appointments'
import { licenses, offices } from './reference-data'
import type { School } from './school'
import { vehicleRecords } from './vehicles/figures'

/** Newest first. */
const deleted = <Row extends { deletedAt: string | null }>(rows: readonly Row[]) =>
  rows
    .flatMap((row) => (row.deletedAt ? { ...row, deletedAt: row.deletedAt } : []))
    .sort((one, other) => other.deletedAt.localeCompare(one.deletedAt))

/**
 * `deleted` returns copies in a new array, so sorting them leaves the order of the school's own
 * records alone.
 */
const students = ({ students }: School) => deleted(students)
const vehicles = (school: School) => deleted(vehicleRecords(school))
/**
 * Appointments that are deleted for good are dropped before both counting and listing, so the two
 * agree.
 */
const appointments = (school: School) =>
  deleted(allAppointments(school)).filter((one) => !isDeletedForGood(one))

/** Of one day, or of a period. */
function isWithin(moment: string, sent: unknown) {
  // A single date serves as start and end, so "2025-03-10" alone finds just that day. Without a
  // first date everything passes. Only the date part of the moment is compared, so "2025-03-31
  // 23:30:00" still lies within a period that ends on 2025-03-31.
  const [from, to = from] = list(String)(sent)
  return !from || (moment.slice(0, 10) >= from && moment.slice(0, 10) <= to!)
}

/**
 * Ignores case and outer spaces in what is sought. A filter that wasn't filled in becomes an empty
 * text, which every value contains, so it excludes nobody.
 */
const contains = (value: string, sought: unknown) =>
  value.toLowerCase().includes((text(sought) ?? '').trim().toLowerCase())

/**
 * The German wording, such as "vor 3 Tagen", is worked out at the time of the request and would go
 * stale if it were stored.
 */
const since = (deletedAt: string) => ({
  deletedAt,
  deletedAtForHumans: formatDistanceToNow(parseISO(deletedAt), { locale: de, addSuffix: true }),
})

/** What was deleted and can be restored. */
export const recycleBin = only(['school-administrator'], {
  'GET /students/destroyed-info': ({ school }) => ({ count: students(school).length }),
  'GET /students/destroyed-list': ({ school, query }) => {
    // The student list sends its filters nested under `filters`, while the two other lists read
    // them straight from the query.
    const { dates, name, email, office } = (query.filters ?? {}) as Record<string, unknown>
    const found = students(school).filter(
      (one) =>
        isWithin(one.createdAt, dates) &&
        contains(one.fullName, name) &&
        contains(one.email, email) &&
        isChosen(office, one.officeId),
    )
    // The office is looked up by id for the row; a student whose office isn't found gets null in
    // place of a name.
    return page(
      found,
      query,
      ({ id, fullName: name, email, officeId, createdAt, deletedAt }): DeletedStudent => ({
        id,
        name,
        email,
        createdAt,
        deletedAt,
        office: offices(school).find((one) => one.id === officeId)?.name ?? null,
      }),
    )
  },

  'GET /recycle-bin/appointments/count': ({ school }) => ({ count: appointments(school).length }),
  'GET /recycle-bin/appointments/list': ({ school, query }) => {
    // The period refers to when the appointment was to start, not to when it was deleted.
    const found = appointments(school).filter(
      (one) =>
        isChosen(query.id, one.id) &&
        isWithin(one.start, query.start) &&
        isChosen(query.teachers, one.teacherId),
    )
    // Date and time are cut from the text by position: "2025-03-10 14:30:00" gives "2025-03-10"
    // and "14:30". Both `start` and the result of `endOf` must therefore keep that layout.
    return page(found, query, (one): DeletedAppointment => ({
      id: one.id,
      type: one.type,
      status: one.status,
      lessonTypeId: one.lessonTypeId,
      startDate: one.start.slice(0, 10),
      startTime: one.start.slice(11, 16),
      endTime: endOf(one).slice(11, 16),
      duration: `${one.duration} Min.`,
      license: licenses(school).find(({ id }) => id === one.licenseId)?.name ?? null,
      teacher: one.teacherName,
      deletedBy: one.deletedBy,
      ...since(one.deletedAt),
    }))
  },

  'GET /recycle-bin/vehicles/count': ({ school }) => ({ count: vehicles(school).length }),
  'GET /recycle-bin/vehicles/list': ({ school, query }) => {
    // A vehicle can have several instructors and licences, so all its ids are passed along, where
    // an appointment passes a single one.
    const found = vehicles(school).filter(
      (one) =>
        isChosen(query.id, one.id) &&
        isChosen(query.teachers, ...one.teachersIds) &&
        isChosen(query.licenses, ...one.licensesIds),
    )
    return page(
      found,
      query,
      ({ id, make, model, year, licensePlate, currentMileage, deletedAt }): DeletedVehicle => ({
        id,
        make,
        model,
        year,
        licensePlate,
        currentMileage,
        ...since(deletedAt),
      }),
    )
  },
})
