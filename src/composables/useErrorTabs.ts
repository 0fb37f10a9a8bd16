import { computed, ref, type Ref } from 'vue'
import { t } from '@/locales/I18n'
import { snackbar } from './snackbar'
import { showRefusedField } from './showRefusedField'
import type { FieldErrors } from './validation'

export interface ErrorTab {
  value: string
  /** A key. */
  title: string
  /** Their errors are counted on the tab. */
  fields: readonly string[]
  /** Those of the other fields are only shown. */
  uncounted?: RegExp
}

/**
 * The tabs of a form for `ErrorTabs`, and what a refusal does: it must not stay behind a tab that is closed. What no tab
 * counts and the open one doesn't show is told in a message.
 */
export function useErrorTabs<Tab extends ErrorTab>(given: () => readonly Tab[], errors: Ref<FieldErrors>) {
  const tab = ref(given()[0]!.value)
  const isFaulty = (name: string) => Boolean(errors.value[name]?.length)
  const tabs = computed(() =>
    given().map((one) => ({ ...one, title: t(one.title), errors: one.fields.filter(isFaulty).length })),
  )

  async function showErrors() {
    const refused = Object.keys(errors.value).filter(isFaulty)
    const faulty = tabs.value.filter(({ fields, uncounted }) =>
      refused.some((name) => fields.includes(name) || uncounted?.test(name)),
    )
    if (faulty.length && !faulty.some(({ value }) => value === tab.value)) tab.value = faulty[0]!.value
    const hidden = tabs.value.filter(({ value, errors }) => value !== tab.value && !errors)
    const untold = refused.filter((name) => hidden.some(({ uncounted }) => uncounted?.test(name)))
    if (untold.length) snackbar.error(untold.flatMap((name) => errors.value[name]!).join(' '), 6000)
    await showRefusedField()
  }

  return { tab, tabs, showErrors }
}
