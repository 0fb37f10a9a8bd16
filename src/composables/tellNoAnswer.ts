import { t } from '@/locales/I18n'
import type { ServiceError } from '@/services/answers'
import { snackbar } from './snackbar'

/** As `failed` of a submission: refusals are told already, and here the user learns that no answer came. */
export function tellNoAnswer(refusal?: ServiceError) {
  if (!refusal) snackbar.error(t('messages.no_internet_connection'), 6000)
}
