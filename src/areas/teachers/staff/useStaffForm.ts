/*
 * Builds the form shared by two kinds of staff and hands it down to the components inside. A
 * stored record is turned into input values, joined with the fields of the caller, and sent as
 * multipart data to `update`, or to `create` if there was no record. `useStaffForm` has to run in
 * the setup of a component above those that call `useStaffFields`, because the two meet through
 * provide and inject.
 */
import { inject, provide, type InjectionKey } from 'vue'
import { personFields } from '@/composables/personFields'
import { useForm, type Inputs } from '@/composables/useForm'
import { useReleasedEmail } from '@/composables/useReleasedEmail'
import { EventBus } from '@/helpers/EventBus'
import { flatMultipart, type FormValue } from '@/helpers/formData'
import type { Answer } from '@/services/answers'
import type { UserType } from '@/services/UserApi'
import { useAuthStore } from '@/stores/auth'

/** What the service keeps of everybody who works at the school. */
interface StaffRecord {
  id: number
  userId: number
  avatar?: string | null
  firstName?: string | null
  lastName?: string | null
  birthDate?: string | null
  email?: string | null
  phone?: string | null
  street?: string | null
  houseNr?: string | null
  postcode?: string | null
  city?: string | null
  active?: boolean | null
  officeId?: number | null
}

/**
 * Null and missing texts become empty strings. The avatar starts as null even for a stored member,
 * because the form holds a `File` and the record a string. A stored `active: false` survives, as
 * `??` replaces only null and undefined.
 */
const valuesOf = (record?: StaffRecord) => ({
  avatar: null as File | null,
  firstName: record?.firstName ?? '',
  lastName: record?.lastName ?? '',
  birthDate: record?.birthDate ?? '',
  email: record?.email ?? '',
  phone: record?.phone ?? '',
  password: '',
  street: record?.street ?? '',
  houseNr: record?.houseNr ?? '',
  postcode: record?.postcode ?? '',
  city: record?.city ?? '',
  active: record?.active ?? true,
  officeId: record?.officeId ?? null,
})
type StaffValues = ReturnType<typeof valuesOf>

interface Context {
  form: StaffValues
  field: (name: keyof StaffValues) => { name: string; label: string; errorMessages: string[] }
  /** None for a new member. */
  record: StaffRecord | undefined
}
const key: InjectionKey<Context> = Symbol('staff form')

/** The form that `StaffProfile` and `StaffPerson` stand in. */
export const useStaffFields = () => inject(key)!

interface Options<Stored extends StaffRecord, Row, More> {
  type: UserType
  record: Stored | undefined
  api: {
    loadItem: (id: number) => Promise<Answer<Stored> | false>
    create: (form: FormData) => Promise<Answer<Row> | null>
    update: (id: number, form: FormData) => Promise<Answer<Row> | false>
  }
  /** The fields that only this kind of staff has. */
  more: (record?: Stored) => More
  inputs?: Inputs<More>
  done: (row: Row) => unknown
  failed?: () => unknown
}

/** The form of an administrator or an instructor: the account and the person are the same for both. */
export function useStaffForm<
  Stored extends StaffRecord,
  Row,
  More extends Record<string, FormValue> = Record<never, never>,
>({ type, record, api, more, inputs, done, failed }: Options<Stored, Row, More>) {
  // The caller's fields are spread last, so one that shares a name with a common field wins.
  const all = (stored?: Stored): StaffValues & More => ({ ...valuesOf(stored), ...more(stored) })
  const save = useReleasedEmail(type)
  const { authUser } = useAuthStore()
  // The id counts only together with the type: administrator 4 is not instructor 4.
  const isOwn = record && authUser?.type === type && authUser.id === record.id

  const staffForm = useForm({
    values: all(record),
    inputs: { ...personFields, ...inputs } as Inputs<StaffValues & More>,
    latest: record
      ? async () => {
          // An answer without data is passed on as it is, so `all` doesn't read from it.
          const answer = await api.loadItem(record.id)
          return answer && all(answer.data)
        }
      : undefined,
    send: (values) =>
      save(values.email, (releaseUsedEmail) => {
        // `releaseUsedEmail` comes from the wrapper around the request, not from an input, and is
        // added to each attempt.
        const sent = { ...values, releaseUsedEmail }
        return record
          ? api.update(record.id, flatMultipart({ ...sent, user_id: record.userId }, 'PUT'))
          : api.create(flatMultipart(sent))
      }),
    done(row) {
      done(row)
      // The account's menu and the own profile show it, too.
      if (isOwn) EventBus.emit('reload-user')
    },
    failed,
  })
  // `record` is the one given at the start; values loaded later through `latest` don't replace it
  // here.
  provide(key, { form: staffForm.form, field: staffForm.field, record })
  return staffForm
}
