import { Refusal } from './answers'
import { createSchool, replaceSchool, type School, type SchoolSize } from './school'
import { broadcast, closeConnections } from './websocket'

/** Makes the next matching requests fail. */
export interface Fault {
  method?: string
  /** The whole path, or its beginning when it ends in "*". */
  path: string
  status?: number
  body?: unknown
  /** `hang` never answers, `drop` closes the connection. */
  mode?: 'hang' | 'drop'
  /** Milliseconds before the answer. */
  delay?: number
  times?: number
}

export function faultFor(school: School, method: string, path: string): Fault | undefined {
  const matches = (fault: Fault) =>
    (!fault.method || fault.method === method) &&
    (fault.path.endsWith('*') ? path.startsWith(fault.path.slice(0, -1)) : path === fault.path)
  const fault = school.faults.find(matches)
  if (!fault) return undefined
  fault.times = (fault.times ?? 1) - 1
  if (fault.times <= 0) school.faults.splice(school.faults.indexOf(fault), 1)
  return fault
}

interface Changes {
  size?: SchoolSize
  /** Fields of the school's record, and of users by their sign-in name. */
  school?: object
  users?: Record<string, object>
}

/** What tests steer, under /local/. */
export function control(school: School, method: string, path: string, body: object): unknown {
  switch (`${method} ${path}`) {
    case 'POST /school': {
      const { size, school: fields = {}, users = {} } = body as Changes
      const fresh = createSchool(size ?? school.size)
      Object.assign(fresh.record, fields)
      for (const [name, changes] of Object.entries(users))
        Object.assign(fresh.accounts.find((account) => account.username === name) ?? {}, changes)
      replaceSchool(school, fresh)
      return fresh.accounts.slice(0, 4)
    }
    case 'PATCH /school': {
      const { school: fields = {}, users = {} } = body as Changes
      Object.assign(school.record, fields)
      for (const [name, changes] of Object.entries(users))
        Object.assign(school.accounts.find((account) => account.username === name) ?? {}, changes)
      return null
    }
    case 'POST /faults':
      return school.faults.push(body as Fault)
    case 'DELETE /faults':
      return school.faults.splice(0)
    case 'GET /requests':
      return school.requests
    case 'DELETE /requests':
      return school.requests.splice(0).length
    case 'GET /mails':
      return school.mails
    case 'POST /broadcast': {
      const { channel, event, data } = body as { channel: string; event: string; data: object }
      return broadcast(school, channel, event, data)
    }
    case 'POST /connections/close':
      return closeConnections(school, (body as { refuseFor?: number }).refuseFor)
    default:
      throw new Refusal(404, `Nothing is steered by ${method} /local${path}`)
  }
}
