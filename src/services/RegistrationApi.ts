import { ApiClient } from './http'

interface Session {
  access_token: string
}

/** How people come in by themselves. */
export const RegistrationApi = {
  /** One call a step; the last one signs the new student in. */
  registration: (step: object, signal?: AbortSignal) =>
    ApiClient.call<Partial<Session> | null>('/registration', step, { signal }),
  sendResetPasswordLink: (form: { email: string }) => ApiClient.call('password/send-reset-link', form),
  resetPassword: (form: { token: string; email: string; password: string; password_confirmation: string }) =>
    ApiClient.call('password', form),
  elterRegistration: (form: object, signal?: AbortSignal) =>
    ApiClient.call<Session>('/elter-registration', form, { signal, isOptional: false }),
}
