import { ApiClient } from './http'

interface PosTerminalLocation {
  /** The payment provider's. */
  id: string
  name: string
}

/** The school's places with card readers. */
export const PosTerminalLocationsApi = {
  list: () => ApiClient.get<PosTerminalLocation[]>('/school/pos-terminal-locations'),
}
