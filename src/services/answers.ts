export interface Answer<T> {
  readonly status: number
  readonly data: T
  readonly headers: Readonly<Record<string, string>>
}

/** What the service says when it refuses a request. */
export interface Refusal {
  message?: string
  errors?: Record<string, string[]>
  error?: string
  code?: string
  params?: Record<string, unknown>
  overlap?: unknown
  /** The colleagues who have the vehicles. */
  overlappingVehicles?: { teacherName: string; teacherPhone: string }[]
}

/** A request that the service refused; one without any answer is `false` instead. */
export class ServiceError extends Error {
  override readonly name = 'ServiceError'

  /** The user has read it, or a dialog speaks for it. */
  isTold = false

  constructor(
    readonly status: number,
    public data: Refusal,
  ) {
    super(data.message ?? `The service answered ${status}`)
  }
}
