import { recaptchaToken } from '@/bridge/recaptcha'

/** Sends what needs proof that a person is there. Without the proof nothing is sent, and no answer comes. */
export async function withProof<T>(
  action: Parameters<typeof recaptchaToken>[0],
  send: (token: string) => Promise<T>,
): Promise<T | false> {
  const token = await recaptchaToken(action).catch(console.error)
  return token !== undefined && send(token)
}
