import { ApiClient } from './http'

/** The phones that a user's push messages go to. */
export const UserDeviceApi = {
  set: (device: object) => ApiClient.call('/user/device', device),
  delete: (id: string) => ApiClient.delete(`/user/device/${id}`),
}
