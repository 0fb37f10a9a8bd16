import { ApiClient } from './http'

export interface AccountLinkingCode {
  id: number
  /** Six digits; a number, so leading zeros are lost on the way. */
  code: number
  /** Seconds. */
  expiresIn: number
}

/** The code that a parent shows and a child types. */
export const AccountLinkingCodeApi = {
  getCode: () => ApiClient.get<AccountLinkingCode>('account-linking-code'),
  deleteCode: (id: number) => ApiClient.delete(`account-linking-code/${id}`),
}
