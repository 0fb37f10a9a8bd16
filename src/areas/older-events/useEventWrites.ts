import { useSubmit } from '@/composables/useSubmit'
import { LegacyEvent } from '@/entities/LegacyEvent'
import { StudentEntity } from '@/entities/StudentEntity'
import { plusDays } from '@/helpers/days'
import { isHoliday } from '@/helpers/PublicHolidays'
import type { Answer } from '@/services/answers'
import { EventsApi, type EventRecord } from '@/services/EventsApi'
import { useAppointmentsStore } from '@/stores/appointments'
import { useCalendarStore } from '@/stores/calendar'
import { bodyOf } from './rules/event'
import { useOlderEventsStore } from './useOlderEventsStore'

/** Days of the following weeks that get no copy. */
export const exceptedDays = (date: string, weeks: number, regions: readonly string[]) =>
  Array.from({ length: weeks }, (_, week) => plusDays(date, (week + 1) * 7)).filter((day) =>
    isHoliday(day, regions),
  )

/**
 * What the dialogs send about their event. Without an answer, nothing changes and nothing closes; a refusal is told by the
 * frame.
 */
export function useEventWrites() {
  const store = useOlderEventsStore()
  const finish = store.finishEventCreation

  function replace(id: number, records: EventRecord[]) {
    LegacyEvent.delete(id)
    LegacyEvent.insert(records)
  }

  // These follow when the event is saved and its dialog has closed, so they tell by themselves.
  const { submit: copy } = useSubmit({
    send: (id: number, weeks: number, date: string) =>
      EventsApi.copy(id, {
        copyForNrOfWeeks: weeks,
        exceptedDays: exceptedDays(date, weeks, useCalendarStore().schoolRegions),
      }),
    done({ items, overlapIds }) {
      for (const id of overlapIds) LegacyEvent.delete(id)
      LegacyEvent.insert(items)
    },
  })
  const { submit: removeFormer } = useSubmit({
    send: EventsApi.delete,
    done: (records, id) => replace(id, records),
  })

  /** Sends it, and brings the answer in before anything else. */
  async function send<T>(request: Promise<Answer<T> | false>, done: (data: T) => unknown) {
    const answer = await request
    if (answer) done(answer.data)
    return answer
  }

  /** For answers that are the event as it is now. */
  const change = (request: (id: number) => Promise<Answer<EventRecord> | false>, then: () => unknown) => {
    const id = store.newEventModel.id!
    return send(request(id), (record) => {
      LegacyEvent.update(id, record)
      then()
    })
  }

  const setStatus = (id: number, status: string) =>
    LegacyEvent.update(id, { typeEntity: { ...(LegacyEvent.find(id)?.typeEntity || {}), status } })

  const remove = (request: (id: number) => Promise<Answer<EventRecord[]> | false>) => {
    const id = store.newEventModel.id!
    return send(request(id), (records) => {
      replace(id, records)
      finish()
    })
  }

  /** What was an off-time or a placeholder and is now something else is created before the old one goes. */
  function save() {
    const event = { ...store.newEventModel }
    const { id, eventType, type, copyForNrOfWeeks, date, teacherId } = event
    const isStored = id !== null && eventType === type
    const body = bodyOf({ ...event, id: isStored ? id : null })
    return send(isStored ? EventsApi.update(id, body) : EventsApi.store(body), (record) => {
      LegacyEvent.merge(record)
      finish()
      if (id && !isStored) void removeFormer(id)
      if (copyForNrOfWeeks) void copy(record.id!, copyForNrOfWeeks, date)
      useAppointmentsStore().activateTeacher(teacherId)
    })
  }

  /** A request is confirmed as staff have completed it. */
  async function confirm<T>(
    request: (id: number, body: object) => Promise<Answer<T> | false>,
    done: (data: T) => unknown,
  ) {
    const { id } = store.newEventModel
    const body = bodyOf(store.newEventModel)
    const saved = await EventsApi.update(id!, body)
    if (!saved) return false
    LegacyEvent.update(id!, saved.data)
    return send(request(id!, body), (data) => {
      done(data)
      finish()
    })
  }

  return {
    save,
    delete: () => remove(EventsApi.delete),
    declinePractice: () => remove(EventsApi.declinePractice),
    confirmPractice: () => {
      const { id } = store.newEventModel
      return confirm(EventsApi.confirmPractice, () => setStatus(id!, 'ACCEPTED'))
    },
    confirmPlaceholder: () => {
      const { id, subscriber } = store.newEventModel
      return confirm(
        (_, body) => EventsApi.placeholderConfirm(id!, { ...body, studentId: subscriber!.studentId }),
        (record) => LegacyEvent.update(id!, record),
      )
    },
    declinePlaceholder: () =>
      change(EventsApi.placeholderDecline, () =>
        Object.assign(store.newEventModel, { requests: [], subscriber: null }),
      ),
    declineSimulator: () =>
      change(EventsApi.simulatorDecline, () =>
        Object.assign(store.newEventModel, { studentsIds: [], licenseId: null }),
      ),
    setMissed: () => {
      const { id } = store.newEventModel
      return send(EventsApi.setMissedStatus(id!), () => setStatus(id!, 'MISSED'))
    },
    refund: (withJoker: boolean) => {
      const { id } = store.newEventModel
      return send(EventsApi.refundMissedEvent(id!, { withJoker }), () => {
        setStatus(id!, 'MISSED_REFUNDED')
        const [studentId] = LegacyEvent.find(id)?.studentsIds ?? []
        if (withJoker && studentId) StudentEntity.update(studentId, { joker: false })
      })
    },

    requestPlaceholder: () => {
      const { licenseId, lessonTypeId, meetingPlace } = store.newEventModel
      return change(
        (id) => EventsApi.placeholderRequest(id, { licenseId, lessonTypeId, meetingPlace }),
        finish,
      )
    },
    withdrawRequest: () => change(EventsApi.placeholderDecline, finish),
    attendTheory: () => change(EventsApi.theoryRequest, finish),
    abandonTheory: () => change((id) => EventsApi.declineTheoryStudent(id), finish),
    bookSimulator: () => {
      const { licenseId } = store.newEventModel
      return change((id) => EventsApi.simulatorSubscribe(id, { licenseId }), finish)
    },
    cancelSimulator: () => change(EventsApi.simulatorDecline, finish),
  }
}

export type EventWrites = ReturnType<typeof useEventWrites>
