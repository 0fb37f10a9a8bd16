/*
 * Checks what withProof does when the reCAPTCHA token is refused: false comes back and send is not
 * called.
 */
import { expect, it, vi } from 'vitest'
import { recaptchaToken } from '@/bridge/recaptcha'
import { withProof } from './withProof'

vi.mock('@/bridge/recaptcha')

it('where the proof is out of reach nobody signs in, and that counts as no answer', async () => {
  // withProof hands the rejection to console.error.
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.mocked(recaptchaToken).mockRejectedValue(new Error('blocked'))
  const send = vi.fn()
  expect(await withProof('login', send)).toBe(false)
  expect(send).not.toHaveBeenCalled()
})
