/*
 * Lets administrators read and change the rules, facts and messages of their school. Handlers
 * check the body first and then write into `school.record`, the lesson and event types or the
 * `messages` record in place. Those in `shared` concern the other programs too, so `toldToAll`
 * wraps them and asks for a reload after a change; the others change things quietly. `only` keeps
 * the whole set to administrators.
 */
import { askToReload } from './accounts'
import {
  file,
  find,
  flag,
  form,
  list,
  number,
  only,
  records,
  refuse,
  require,
  text,
  type Answers,
} from './answers'
import { holdBack } from './payments/holds'
import { eventTypes, lessonTypes } from './reference-data'
import { signSchool } from './settings'

/**
 * The id finds the stored event or lesson type, and the sent fields are laid over it.
 */
interface Style {
  id: string | number
  bodyColor: string
  fontColor: string
}

/** Without own words, the service has some. */
export const messages = records(() => ({
  welcomeTitle: null as string | null,
  welcomeText: null as string | null,
  birthdayTitle: null as string | null,
  birthdayText: null as string | null,
  birthdayImage: '',
}))

/** The rules and facts of the school. All programs follow them, and have loaded them as they began. */
const shared: Answers = {
  'PUT /school/settings': ({ school, body }) => {
    const { record } = school
    require(body, 'name', 'mainStreet', 'mainHouseNr', 'mainPostcode', 'mainCity')
    // A signature is that of the name below it.
    if (text(body.representedBy) !== record.representedBy) signSchool(school, 'represented-by')
    // Both names are compared before `Object.assign`, after which old and new would be equal and
    // no change would be seen. The new name is read with `text`, as it is when stored.
    if (text(body.mainDrivingInstructor) !== record.mainDrivingInstructor)
      signSchool(school, 'main-driving-instructor')
    const texts = [
      'name',
      'representedBy',
      'mainDrivingInstructor',
      'headquarters',
      'phone',
      'mobile',
      'fax',
      'invoiceStreet',
      'invoiceHouseNr',
      'invoicePostcode',
      'invoiceCity',
      'mainStreet',
      'mainHouseNr',
      'mainPostcode',
      'mainCity',
      'lat',
      'long',
      'facebookLink',
      'instagramLink',
      'bank',
      'iban',
      'blz_bic',
      'taxNumber',
      'vatIdNumber',
      'creditorIdNumber',
    ]
    // A text that was not sent is read as null and empties its field, so a client has to send the
    // whole form. A missing `avatar` is left out by `form`, and the old picture stays.
    Object.assign(
      record,
      form(body, Object.fromEntries(texts.map((name) => [name, text]))),
      form(body, {
        avatar: file,
        enabledLocales: list(String),
        lessonDuration: number,
        normalLessonDuration: number,
        specialLessonDuration: number,
        includeMissedLessonsInWorkingTime: flag,
      }),
    )
    // Each lesson type carries a duration per licence, which has to follow the school's. This runs
    // after the assignment to see the new value: 30 puts 30 everywhere, null puts 45.
    for (const { licenseDuration } of lessonTypes(school))
      for (const one of licenseDuration) one.duration = record.lessonDuration ?? 45
    return record
  },

  'PUT /school/settings/education': ({ school, body }) => {
    const limits = form(body, {
      maxLessonsAmountPerWeek: number,
      maxLessonsAmountPerDay: number,
      maxLessonsDurationPerDay: number,
      nonDeletablePeriod: number,
      balanceLimitAmount: number,
      studentCanDeletePractice: flag,
      isBalanceLimitEnabled: flag,
      isNegativeBalanceAllowed: flag,
    })
    const { maxLessonsAmountPerDay: perDay, maxLessonsAmountPerWeek: perWeek } = limits
    // Null and 0 do not take part in the comparison. 3 a day with 2 a week is refused; 2 with 2
    // passes, and so does 3 a day without a weekly number.
    if (perDay && perWeek && perDay > perWeek)
      refuse({ maxLessonsAmountPerDay: 'Am Tag dürfen es nicht mehr Fahrstunden sein als in der Woche.' })
    Object.assign(school.record, { ...limits, balanceLimitAmount: limits.balanceLimitAmount ?? 0 })
    // Comes after the record has the new limit, since each open request holds back that amount of
    // the student's balance and has to follow the change.
    holdBack(school)
  },

  'PATCH /school/set-regions': ({ school: { record }, body }) => {
    record.regions = text(body.regions) ?? ''
  },

  'PUT /school/settings/event-styles': ({ school, body }) => {
    const styles = body as { eventTypes: Style[]; lessonTypes: Style[] }
    // Both lists are checked together before the first style is stored, so one bad colour changes
    // nothing. `#1a2B3c` passes, `#fff` and `red` do not.
    const all = [...styles.eventTypes, ...styles.lessonTypes]
    if (
      all.some((style) => ![style.bodyColor, style.fontColor].every((color) => /^#[\da-f]{6}$/i.test(color)))
    )
      refuse({ bodyColor: 'Eine Farbe hat sechs Stellen.' })
    for (const style of styles.eventTypes) Object.assign(find(eventTypes(school), style.id), style)
    for (const style of styles.lessonTypes) Object.assign(find(lessonTypes(school), style.id), style)
    school.record.showEventTeacherLine = flag(body.showEventTeacherLine)
  },

  'PATCH /school/settings/digital-attendance': ({ school: { record }, body }) => {
    record.isDigitalAttendanceEnabled = flag(body.status)
  },

  'PATCH /school/settings/vehicle-reservations': ({ school: { record }, body }) => {
    record.isVehicleReservationsEnabled = flag(body.status)
  },
}

/**
 * Keeps the names and puts a new function around each answer. The change comes first, so that
 * whoever reloads reads the new values, and a refusal throws before anybody is asked to.
 */
const toldToAll = (answers: Answers): Answers =>
  Object.fromEntries(
    Object.entries(answers).map(([name, answer]) => [
      name,
      (request) => {
        const record = answer(request)
        askToReload(request, 'settings-changed')
        return record
      },
    ]),
  )

/** What the administrators set up. */
export const schoolSettings = only(['school-administrator'], {
  ...toldToAll(shared),

  'PATCH /school/settings/click-and-learn': ({ school: { record }, body }) => {
    require(body, 'apiKey')
    return (record.redazIdoVurezApiKey = String(body.apiKey))
  },
  'DELETE /school/settings/click-and-learn': ({ school: { record } }) => {
    record.redazIdoVurezApiKey = null
  },

  // The switch alone, or all there is to the mail.
  'PATCH /school/settings/vehicles-notification': ({ school: { record }, body }) => {
    // The key decides, not its value: `{ status: true }` keeps the stored address and hours, while
    // an empty `email` is refused.
    if ('email' in body) {
      const { email, startTime, endTime } = form(body, { email: text, startTime: text, endTime: text })
      if (!email?.includes('@')) refuse({ email: 'Bitte geben Sie eine gültige E-Mail-Adresse ein.' })
      // The times are compared as text, which fits the order of the clock as long as hours have
      // two digits: `09:00` comes before `17:30`. Equal times are refused; if one is missing,
      // nothing is compared.
      if (startTime && endTime && endTime <= startTime)
        refuse({ endTime: 'Das Ende muss nach dem Anfang liegen.' })
      record.vehiclesScheduleNotificationEmail = email
      record.vehiclesScheduleNotificationStartTime = startTime
      record.vehiclesScheduleNotificationEndTime = endTime
    }
    record.vehiclesScheduleNotificationEnabled = flag(body.status)
  },

  'GET /school/custom_messages': ({ school }) => messages(school),
  'POST /school/custom_messages/update': ({ school, body }) => {
    const own = form(body, { welcomeTitle: text, welcomeText: text, birthdayTitle: text, birthdayText: text })
    if (own.welcomeTitle && !own.welcomeText) refuse({ welcomeText: 'Zum Titel gehört ein Text.' })
    if (own.birthdayTitle && !own.birthdayText) refuse({ birthdayText: 'Zum Titel gehört ein Text.' })
    // A picture that was not sent is left out by `form` and stays as it was, so removing one needs
    // the DELETE request below.
    return Object.assign(messages(school), own, form(body, { birthdayImage: file }))
  },
  'DELETE /school/custom_messages/delete-birthday-image': ({ school }) => {
    messages(school).birthdayImage = ''
  },
})
