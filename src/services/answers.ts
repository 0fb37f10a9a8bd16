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

  /** The request makes something new, which may be there all the same. */
  mayHaveMade = false

  constructor(
    readonly status: number,
    public data: Refusal,
  ) {
    super(data.message ?? `The service answered ${status}`)
  }
}

/** For a question whose refusal is as good as no answer. */
export function unanswered(error: unknown): false {
  if (error instanceof ServiceError) return false
  throw error
}

/** A gateway speaks for a service that it could not hear, and a service may break down when its work is done. */
export const mayHaveWorked = ({ status }: ServiceError) => status >= 500

let isQuiet = false

/** Asks what nobody waits for. Nobody is told of a refusal either: that holds for the requests which `ask` sends at once. */
export function quietly<T>(ask: () => T): T {
  isQuiet = true
  try {
    return ask()
  } finally {
    isQuiet = false
  }
}
export const isAskedQuietly = () => isQuiet
