import { settings } from '@/settings'
import { loadScript } from './script'

interface Recaptcha {
  ready(done: () => void): void
  execute(key: string, options: { action: string }): Promise<string>
}

/** Proof that a person is there, for one action; empty when the build has no key. */
export async function recaptchaToken(action: 'login' | 'parent_registration'): Promise<string> {
  const key = settings.recaptchaKey
  if (!key) return ''
  await loadScript(`https://www.google.com/recaptcha/api.js?render=${encodeURIComponent(key)}`)
  const { grecaptcha } = window as unknown as { grecaptcha: Recaptcha }
  await new Promise<void>((resolve) => grecaptcha.ready(resolve))
  return grecaptcha.execute(key, { action })
}
