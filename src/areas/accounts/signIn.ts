/*
 * Signs a user in through the auth store, on the web with a proof token and on other platforms
 * without one, and uses the same way to find out whether an account exists.
 */
import { platform } from '@/bridge/device'
import type { Outcome } from '@/composables/useSubmit'
import { ServiceError } from '@/services/answers'
import { useAuthStore } from '@/stores/auth'
import { withProof } from './withProof'

export function signIn(username: string, password: string, signal: AbortSignal) {
  const login = (token?: string) =>
    useAuthStore().login({ username, password, platform: platform(), token }, signal)
  return platform() === 'web' ? withProof('login', login) : login()
}

/** When the answer to a registration was lost: whoever can sign in has an account. */
export async function findAccount(
  { email, password }: { email: string; password: string },
  signal: AbortSignal,
): Outcome<{ access_token: string }> {
  try {
    return await signIn(email, password, signal)
  } catch (error) {
    // A refusal such as 401 gives null; a 503 leaves the question open, so it is thrown on like an
    // error that is no ServiceError.
    if (error instanceof ServiceError && error.status < 500) return null
    throw error
  }
}
