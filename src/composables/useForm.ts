import { nextTick, provide, reactive, shallowRef, watch } from 'vue'
import { copyOf, isSame, withChanges } from '@/helpers/copy'
import { t } from '@/locales/I18n'
import type { ServiceError } from '@/services/answers'
import { useSubmit, type Outcome, type Standing } from './useSubmit'
import { brokenRules, fieldLabel, formErrors, type FieldErrors } from './validation'
import { useChanges } from './work'

interface Input {
  /** A key of the catalogues. */
  label: string
  /** Figures have `NumberField`: the browser's own reads "41,5" as 415. */
  type?: 'tel'
  inputmode?: 'numeric' | 'tel'
  autocomplete?: string
}

export type Inputs<Values> = Partial<Record<keyof Values & string, Input>>

interface Options<Values extends object, T> {
  /** A stored row will do: the form edits a copy. */
  values: Values
  /** Rules by field, such as `required|min:8`. */
  rules?: Partial<Record<keyof Values & string, string>>
  /** The rules only advise while the user types; what is sent is judged by the service. */
  isJudgedByService?: boolean
  send: (values: Values) => Outcome<T>
  /** Runs also when the screen has gone, see `useSubmit`. It gets what was sent: the form may hold something else by now. */
  done?: (data: T, sent: Values) => unknown
  failed?: (error: ServiceError | undefined) => unknown
  /**
   * For a form that sends a whole record: the values as they are stored by now. What the user has not changed is sent as
   * others have left it, in lists entry by entry.
   */
  latest?: () => Promise<Values | false>
  /** For what must not happen twice, see `useSubmit`. */
  reread?: (sent: Values) => Standing<NoInfer<T>>
  /** What the inputs take besides: their labels where those differ from the messages', and their kind. */
  inputs?: Inputs<Values>
  /** Nobody minds losing what stands here, such as a name to sign in with. */
  isDisposable?: boolean
  /** Names that the service uses for fields which are called otherwise here. */
  serviceNames?: Record<string, keyof Values & string>
  /** The field under which a refusal stands that names none; without it the refusal is a message on screen. */
  messageField?: keyof Values & string
}

const isAddress = (name: string) => /^(email|emailOptional|username|login)$/.test(name)

/** Phone keyboards put a space after an address, with which nobody can sign in. Passwords stay as they are. */
const trimmed = <Values extends object>(values: Values) =>
  Object.fromEntries(
    Object.entries(values).map(([name, value]: [string, unknown]) => [
      name,
      isAddress(name) && typeof value === 'string' ? value.trim() : value,
    ]),
  ) as Values

/**
 * A form: its values, and for each field what the input needs to show its name and errors.
 *
 *     <v-text-field v-model="form.email" v-bind="field('email')" />
 */
export function useForm<Values extends object, T>({
  values,
  rules = {},
  isJudgedByService = false,
  send,
  done,
  failed,
  latest,
  reread,
  inputs = {},
  isDisposable = false,
  serviceNames = {},
  messageField,
}: Options<Values, T>) {
  const initial = copyOf({ ...values })
  const form = reactive(copyOf(initial)) as Values
  /** What the form began with, or was last saved as: all else is the user's. */
  const saved = shallowRef(initial)
  if (!isDisposable) useChanges(() => !isSame(saved.value, form))
  const errors = shallowRef<FieldErrors>({})
  const shown = new Set<string>()
  /** The program puts values in, not the user: they are no mistake yet. */
  let isFilling = false

  // What the user changes loses its errors; it is judged anew when it is sent.
  for (const name of Object.keys(values))
    watch(
      () => form[name as keyof Values],
      async () => {
        const messages = isJudgedByService && !isFilling ? await judge(name) : []
        if (errors.value[name]?.length || messages.length)
          errors.value = { ...errors.value, [name]: messages }
      },
      { deep: true },
    )

  async function judge(name: string) {
    const rule = (rules as Record<string, string | undefined>)[name]
    return rule ? brokenRules(name, form[name as keyof Values], rule, form as Record<string, unknown>) : []
  }

  function errorsOf(name: string) {
    shown.add(name)
    return errors.value[name] ?? []
  }
  provide(formErrors, errorsOf)

  async function validate(): Promise<boolean> {
    const found = await Promise.all(
      Object.keys(rules).map(async (name) => [name, await judge(name)] as const),
    )
    errors.value = Object.fromEntries(found)
    return found.every(([, messages]) => !messages.length)
  }

  /** Errors of a list's members, such as "licenses.0", belong to the list. */
  function fieldOf(name: string) {
    const [list = name] = name.split('.')
    return !(name in values) && Array.isArray(form[list as keyof Values]) ? list : name
  }

  /** Puts the service's errors on their fields; gives back the texts that have none. */
  function setErrors(given: FieldErrors): string[] {
    const named = Object.entries(given).map(
      ([name, texts]) => [serviceNames[name] ?? fieldOf(name), [texts].flat()] as const,
    )
    errors.value = Object.fromEntries(named)
    return named.flatMap(([name, texts]) => (shown.has(name) ? [] : texts))
  }

  function fill(values: Partial<Values>) {
    isFilling = true
    Object.assign(form, copyOf(values))
    saved.value = { ...saved.value, ...copyOf(values) }
    return nextTick(() => (isFilling = false))
  }

  /** What the form held when it was sent. */
  let typed = initial
  /** What was sent: the same, with what others have changed meanwhile. */
  let sent = initial

  /** The form follows what is stored, but for what the user has changed again since. */
  function showStored() {
    for (const name of Object.keys(sent) as (keyof Values)[])
      if (!isSame(sent[name], typed[name]) && isSame(form[name], typed[name])) form[name] = copyOf(sent[name])
    saved.value = typed = sent
  }

  const { busy, submit: sendForm } = useSubmit<T>({
    async send() {
      const now = latest ? await latest() : saved.value
      if (!now) return false
      const before = typed
      typed = copyOf(form)
      sent = trimmed(copyOf(withChanges(saved.value, typed, now, before)))
      return send(sent)
    },
    done(data) {
      showStored()
      return done?.(data, sent)
    },
    failed,
    reread: reread && (() => reread(sent)),
    placeErrors: setErrors,
    messageField,
  })

  return {
    form,
    errors,
    busy,
    setErrors,
    validate,
    /** Values that the program fills in: no change of the user's. */
    prefill: (values: Partial<Values>) => void fill(values),
    /** Back to the first values, without any error. */
    reset: async () => {
      errors.value = {}
      await fill(initial)
    },
    field: (name: keyof Values & string) => ({
      name,
      ...(isAddress(name) && { inputmode: 'email' }),
      ...inputs[name],
      label: inputs[name] ? t(inputs[name].label) : fieldLabel(name),
      errorMessages: errorsOf(name),
    }),
    submit: async () => (isJudgedByService || (await validate())) && (await sendForm()),
  }
}
