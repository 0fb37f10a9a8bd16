import { beforeEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { InsightsEvaluation, InsightsEvaluationItem } from '@/entities'
import { showConfirm } from '@/helpers/NativeDialogs'
import { ApiClient } from '@/services/http'
import { useRatings } from './useRatings'

const isStudent = ref(false)
vi.mock('vue-router', () => ({ useRoute: () => ({ params: { id: '7' } }) }))
vi.mock('@/composables/useCurrentUser', () => ({ useCurrentUser: () => ({ isStudent }) }))
vi.mock('@/helpers/NativeDialogs', () => ({ showConfirm: vi.fn(() => Promise.resolve(true)) }))

const calls: unknown[][] = []
for (const method of ['call', 'put', 'delete'] as const)
  vi.spyOn(ApiClient, method).mockImplementation((url, body) => {
    const place = url.replace('insights/appointment/7/evaluation/', '')
    calls.push(body ? [method, place, JSON.parse(JSON.stringify(body))] : [method, place])
    return Promise.resolve({ status: 200, headers: {}, data: null as never })
  })

beforeEach(() => {
  calls.splice(0)
  vi.mocked(showConfirm).mockClear()
  InsightsEvaluation.create({ id: 3, appointmentId: 7 })
})

const rated = { score: 2, isFinal: false, comment: null }
const commented = { ...rated, comment: 'Zu schnell' }

it.each<
  [
    string,
    before: object | null,
    change: Parameters<ReturnType<typeof useRatings>['rate']>[1],
    call: unknown[],
  ]
>([
  ['a first score', null, { score: 3 }, ['call', 'items', { itemId: 1, score: 3 }]],
  [
    'a first mark',
    null,
    { score: 5, isFinal: true },
    ['call', 'items', { itemId: 1, score: 5, isFinal: true }],
  ],
  ['another score', commented, { score: 3 }, ['put', 'items/1', { itemId: 1, ...commented, score: 3 }]],
  ['a mark', rated, { score: 2, isFinal: true }, ['put', 'items/1', { itemId: 1, ...rated, isFinal: true }]],
  ['a comment', rated, { comment: 'Gut' }, ['put', 'items/1', { itemId: 1, ...rated, comment: 'Gut' }]],
  ['no comment', commented, { comment: null }, ['put', 'items/1', { itemId: 1, ...rated }]],
  ['no score', rated, { score: 0 }, ['delete', 'items/1']],
])('staff give %s', async (_, before, change, call) => {
  isStudent.value = false
  InsightsEvaluationItem.create(before && { itemId: 1, evaluationId: 3, ...before })
  const { ratingOf, rate } = useRatings()
  await rate(1, change)
  expect(calls).toEqual([call])
  if (change.score === 0) expect(ratingOf(1)).toBeNull()
  else expect(ratingOf(1)).toMatchObject({ ...before, ...change })
  expect(showConfirm).toHaveBeenCalledTimes(change.comment === null ? 1 : 0)
})

it('a student who takes the own score back has the item to rate again', async () => {
  isStudent.value = true
  InsightsEvaluationItem.create({ itemId: 1, evaluationId: 3, ...commented })
  const { ratingOf, rate } = useRatings()
  await rate(1, { score: 0 })
  expect(calls).toEqual([['put', 'items/1', { itemId: 1, ...commented, score: 0 }]])
  expect(ratingOf(1)).toMatchObject({ score: 0, comment: 'Zu schnell' })
})
