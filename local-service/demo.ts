/*
 * Starts a school in demo mode over by building a fresh one and putting it in place of the old.
 * Both requests go through `begin`, which refuses outside demo mode, tells clients to reload,
 * carries over administrators and the request log, and lets the caller adjust the fresh school
 * before the exchange.
 */
import { askToReload } from './accounts'
import { only, Refusal, type Request } from './answers'
import { createSchool, replaceSchool, type School } from './school'

/** All that was entered is gone; who runs the school stays signed in. */
function begin(request: Request, change: (fresh: School) => void) {
  const { school } = request
  if (!school.record.isDemoModeEnabled) throw new Refusal(422, 'Die Fahrschule ist nicht im Demobetrieb.')
  askToReload(request, 'demo-status-changed')
  const { size, administrators, requests } = school
  // The administrators are the same objects in the new school, so their counters would otherwise
  // outlive the messages they count.
  for (const one of administrators) one.unSeenMessagesCount = 0
  // The caller's change runs after the carried-over fields are set, so it has the last word on
  // them.
  const fresh = createSchool(size, (fresh) => {
    Object.assign(fresh, { administrators, requests })
    change(fresh)
  })
  replaceSchool(school, fresh)
}

/** A school that tries the program out starts it anew, or in earnest. */
export const demo = only(['school-administrator'], {
  'PUT /school/reset-demo-account': (request) =>
    begin(request, (fresh) => {
      fresh.record.isDemoModeEnabled = true
    }),

  'PUT /school/switch-to-real-usage': (request) => {
    if (!request.user.isSchoolOwner) throw new Refusal(403, 'Das kann nur der Inhaber der Fahrschule.')
    for (const one of request.school.administrators) one.unreadNotificationsCount = 0
    // A copy of the present record, so the school's own details survive, unlike in a reset. The
    // original keeps its demo flag, which `begin` still has to find set.
    const record = { ...request.school.record, isDemoModeEnabled: false }
    begin(request, (fresh) =>
      Object.assign(fresh, { record, hasSamples: false, students: [], teachers: [], parents: [] }),
    )
  },
})
