import { showConfirm } from '@/helpers/NativeDialogs'
import { t } from '@/locales/I18n'
import { ServiceError } from '@/services/answers'
import type { UserType } from '@/services/UserApi'
import type { Outcome } from './useSubmit'

/** Saves a person. Where a deleted one still has the e-mail address, it asks, and takes the address over after a yes. */
export function useReleasedEmail(type: UserType) {
  let released: string | undefined

  return async function save<T>(email: string, send: (releaseUsedEmail: boolean) => Outcome<T>): Outcome<T> {
    try {
      return await send(released === email)
    } catch (error) {
      if (!(error instanceof ServiceError) || error.data.error !== 'email_in_use_by_deleted_user') throw error
      const question = {
        title: t('label.email_address_conflict'),
        text: t('messages.user_with_same_email_already_exists', { userType: t(`user_type.${type}`) }),
        action: t('btn.release'),
      }
      if (!(await showConfirm(question))) return 'unsent'
      released = email
      return save(email, send)
    }
  }
}
