import { all } from '@vee-validate/rules'
import { configure, defineRule, validate } from 'vee-validate'
import { computed, inject, type ComputedRef, type InjectionKey } from 'vue'
import { hasText, t } from '@/locales/I18n'

for (const [name, rule] of Object.entries(all)) defineRule(name, rule)

/** What the messages call the parameters of a rule, in their order. */
const parameters: Record<string, string[]> = {
  between: ['min', 'max'],
  digits: ['length'],
  dimensions: ['width', 'height'],
  length: ['length'],
  max: ['length'],
  max_value: ['max'],
  min: ['length'],
  min_value: ['min'],
  size: ['size'],
}

/** What stands on a field. */
export function fieldLabel(field: string) {
  const key = `validation.fields.${field}`
  const label = t(key)
  return label === key ? field : label
}

/** The name of a field inside a message: its plain one where the language has none. */
function fieldName(field: string) {
  return hasText(`validation.fields.${field}`) ? fieldLabel(field) : field
}

configure({
  generateMessage: ({ field, rule }) => {
    const values = [rule?.params ?? []].flat() as string[]
    const names = parameters[rule?.name ?? ''] ?? []
    return t(`validation.rules.${rule?.name}`, {
      _field_: fieldName(field),
      ...Object.fromEntries(names.map((name, index) => [name, values[index]])),
    })
  },
})

/** The messages of the rules that a value breaks, such as `required|min:8`. */
export async function brokenRules(
  name: string,
  value: unknown,
  rules: string,
  form: Record<string, unknown>,
) {
  const { errors } = await validate(value, rules, { name, values: form, bails: true })
  return errors
}

export type FieldErrors = Record<string, string[]>

/** Set by a form, so that the fields inside it find their errors by their name. */
export const formErrors: InjectionKey<(name: string) => string[]> = Symbol('form errors')

export function useFieldErrors(name: () => string | undefined): ComputedRef<string[]> {
  const errorsOf = inject(formErrors, () => [])
  return computed(() => {
    const field = name()
    return field ? errorsOf(field) : []
  })
}
