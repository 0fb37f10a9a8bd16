interface HandOff {
  /** Of the web program. */
  origin: string
  platform: string
  token: string
  studentId?: number | null
  /** Why the payer comes, as it stands in the address. */
  query: Record<string, unknown>
}

/**
 * The page of the web program that takes over the app's session and goes on to the payment. Token and child stand after "#",
 * which no server, history or referrer gets to see.
 */
export function handOffAddress({ origin, platform, token, studentId, query }: HandOff): string {
  const texts = Object.entries(query).flatMap(([name, value]) =>
    typeof value === 'string' ? [[name, value]] : [],
  )
  const open = new URLSearchParams([['platform', platform], ...texts])
  const secret = new URLSearchParams({
    accessToken: token,
    ...(studentId && { studentId: String(studentId) }),
  })
  return `${origin}/payment-login.html?${open}#${secret}`
}
