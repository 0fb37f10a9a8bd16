import { provide, reactive, shallowRef, watch } from 'vue'
import type { Answer } from '@/services/http'
import { useSubmit } from './useSubmit'
import { brokenRules, fieldName, formErrors, type FieldErrors } from './validation'

interface Options<Values extends object, T> {
  values: Values
  /** Rules by field, such as `required|min:8`. */
  rules?: Partial<Record<keyof Values & string, string>>
  send: (values: Values) => Promise<Answer<T> | false>
  done?: (data: T) => unknown
  failed?: () => unknown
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
  send,
  done,
  failed,
  serviceNames = {},
  messageField,
}: Options<Values, T>) {
  const form = reactive({ ...values }) as Values
  const errors = shallowRef<FieldErrors>({})
  const shown = new Set<string>()

  // What the user changes is judged anew when it is sent.
  for (const name of Object.keys(values))
    watch(
      () => form[name as keyof Values],
      () => {
        if (errors.value[name]) errors.value = { ...errors.value, [name]: [] }
      },
      { deep: true },
    )

  function errorsOf(name: string) {
    shown.add(name)
    return errors.value[name] ?? []
  }
  provide(formErrors, errorsOf)

  async function validate(): Promise<boolean> {
    const found = await Promise.all(
      Object.entries(rules as Record<string, string>).map(async ([name, rule]) => [
        name,
        await brokenRules(name, form[name as keyof Values], rule, form as Record<string, unknown>),
      ]),
    )
    errors.value = Object.fromEntries(found) as FieldErrors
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
    field: (name: string) => ({ name, label: fieldName(name), errorMessages: errorsOf(name) }),
    submit: async () => !busy.value && (await validate()) && (await sendForm()),
  }
}
