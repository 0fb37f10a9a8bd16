import { ApiClient } from './http'

export const PrivacyPolicyApi = {
  save: (accepted: { acceptedSchoolPP: boolean; acceptedQuorviaPP: boolean }) =>
    ApiClient.call('/privacy-policy', accepted),
}
