import { ApiClient } from './http'

export interface Credentials {
  username: string
  password: string
  platform: string
  /** Proof from the web that a person signs in; apps send none. */
  token?: string
}

export const AuthApi = {
  login: (credentials: Credentials, signal?: AbortSignal) =>
    ApiClient.call<{ access_token: string }>('/login', credentials, { signal }),
  logout: () => ApiClient.call('/logout'),
}
