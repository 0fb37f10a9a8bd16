import { ApiClient, needsData } from './http'
import type { LinkedAccount } from './UserApi'

/** Further own accounts, used on this device without signing out. */
export const OtherAccountsApi = {
  login: (credentials: { username: string; password: string }) =>
    ApiClient.call<LinkedAccount>('/other-accounts', credentials, needsData),
  logout: (account: { userId: number; accessToken: string }) => ApiClient.delete('/other-accounts', account),
}
