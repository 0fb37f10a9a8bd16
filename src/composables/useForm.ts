import { nextTick, provide, reactive, shallowRef, watch } from 'vue'
import { copyOf } from '@/helpers/copy'
import type { Answer, ServiceError } from '@/services/answers'
import { useSubmit } from './useSubmit'
import { brokenRules, fieldLabel, formErrors, type FieldErrors } from './validation'

interface Options<Values extends object, T> {
  /** A stored row will do: the form edits a copy. */
  values: Values
  /** Rules by field, such as `required|min:8`. */
  rules?: Partial<Record<keyof Values & string, string>>
  /** The rules only advise while the user types; what is sent is judged by the service. */
  isJudgedByService?: boolean
  send: (values: Values) => Promise<Answer<T> | false>
  done?: (data: T) => unknown
  failed?: (error: ServiceError | undefined) => unknown
  /** Names that the service uses for fields which are called otherwise here. */
  serviceNames?: Record<string, keyof Values & string>
  /** The field under which a refusal stands that names none; without it the refusal is a message on screen. */
  messageField?: keyof Values & string
}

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
  serviceNames = {},
  messageField,
}: Options<Values, T>) {
  const initial = copyOf({ ...values })
  const form = reactive(copyOf(initial)) as Values
  const errors = shallowRef<FieldErrors>({})
  const shown = new Set<string>()
  let isResetting = false

  // What the user changes loses its errors; it is judged anew when it is sent.
  for (const name of Object.keys(values))
    watch(
      () => form[name as keyof Values],
      async () => {
        if (isResetting) return
        const messages = isJudgedByService ? await judge(name) : []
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

  /** Puts the service's errors on their fields; gives back the texts that have none. */
  function setErrors(given: FieldErrors): string[] {
    const named = Object.entries(given).map(
      ([name, texts]) => [serviceNames[name] ?? name, [texts].flat()] as const,
    )
    errors.value = Object.fromEntries(named)
    return named.flatMap(([name, texts]) => (shown.has(name) ? [] : texts))
  }

  const { busy, submit: sendForm } = useSubmit<T>({
    send: () => send(form),
    done,
    failed,
    placeErrors: setErrors,
    messageField,
  })

  return {
    form,
    errors,
    busy,
    setErrors,
    validate,
    /** Back to the first values, without any error. */
    reset: async () => {
      isResetting = true
      Object.assign(form, copyOf(initial))
      errors.value = {}
      await nextTick()
      isResetting = false
    },
    field: (name: keyof Values & string) => ({
      name,
      label: fieldLabel(name),
      errorMessages: errorsOf(name),
    }),
    submit: async () => (isJudgedByService || (await validate())) && (await sendForm()),
  }
}
