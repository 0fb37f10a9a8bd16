import type { Answer } from './answers'

type Asked = Record<string, Promise<Pick<Answer<unknown>, 'data'> | false> | undefined>
type DataOf<Sent> =
  Sent extends Promise<infer Given> ? (Given extends { data: infer T } ? T : never) : undefined

/** One answer from several, under their names. Without one of them there is none; what was not asked for may be left out. */
export async function together<Requests extends Asked>(requests: Requests) {
  const answers = await Promise.all(
    Object.entries(requests).map(async ([name, request]) => [name, await request] as const),
  )
  if (answers.some(([, answer]) => answer === false)) return false
  const data = Object.fromEntries(answers.map(([name, answer]) => [name, answer ? answer.data : undefined]))
  return { data: data as { [Name in keyof Requests]: DataOf<Requests[Name]> } }
}
