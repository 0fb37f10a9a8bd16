import type { UserRecord } from '@/services/UserApi'
import { settings } from '@/settings'
import { loadScript } from './script'

export interface RecordedRequest {
  url: string
  method: string
  headers: Record<string, string | undefined>
  body?: string
}

interface Recorder {
  start(options: {
    id: string
    /** Shown as dots, whatever the type of the field is at the moment. */
    maskedElements: string
    request(request: RecordedRequest): RecordedRequest
    /** Whether the body of the answer may be kept. */
    keepsAnswer(request: RecordedRequest): boolean
  }): void
  identify(user: { userId: number; name: string; email: string; type: string; city?: string | null }): void
}

/** Requests whose bodies carry passwords, keys and tokens. */
const secret =
  /\/(login|other-accounts|user|school|school\/settings(\/click-and-learn)?|[\w-]*(registration|password|credentials|token|intent|code))$/

/** A field of that name, in JSON as in a form. */
const hasPassword = /"password"/

/** What a recording may hold of a request. */
export function sanitizeRequest(request: RecordedRequest): RecordedRequest {
  const isSecret = secret.test(request.url.replace(/\?.*/, '')) || hasPassword.test(request.body ?? '')
  const headers = { ...request.headers }
  for (const name of Object.keys(headers)) {
    if (/^authorization$/i.test(name)) headers[name] = 'Bearer ***SANITIZED***'
    if (/^x-socket-id$/i.test(name)) headers[name] = undefined
  }
  return {
    ...request,
    url: request.url.replace(/([?&])(accessToken|password)=[^&]*/g, '$1$2='),
    headers,
    body: isSecret ? undefined : request.body,
  }
}

/** Records the session of a user whose record asks for it, where the build has a recording service. */
export async function startRecording({ userId, firstName, lastName, email, type, city }: UserRecord) {
  if (!settings.recorderScript || !settings.recorderId) return
  await loadScript(settings.recorderScript)
  const { sessionRecorder } = window as unknown as { sessionRecorder: Recorder }
  sessionRecorder.start({
    id: settings.recorderId,
    maskedElements: '[data-private], input[type=password]',
    request: sanitizeRequest,
    // Passwords and tokens are in many of them: every student's record may hold a first password.
    keepsAnswer: () => false,
  })
  sessionRecorder.identify({ userId, name: `${firstName} ${lastName}`, email, type, city })
}
