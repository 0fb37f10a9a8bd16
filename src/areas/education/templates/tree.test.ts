import { expect, it } from 'vitest'
import type { InsightsLicenseProgress } from '@/services/InsightsApi'
import { shownRatings, treeOf, type TreeNode } from './tree'

const look = { description: null, order: 0, color: '', icon: '' }
const category = (id: number, parentId: number | null) => ({ id, parentId, name: `${id}`, ...look })
const item = (id: number, categoryId: number) => ({ id, categoryId, name: `${id}`, ...look })
const template = {
  categories: [category(1, null), category(2, 1), category(3, 2), category(4, 1), category(5, null)],
  items: [item(31, 3), item(32, 3), item(41, 4)],
}
const rating = { itemId: 32, evaluationId: 1, score: 4, studentScore: 2, isFinal: true, comment: 'Gut' }
const lesson = { selfEvaluation: true, isPublishedByStudent: false, items: [rating] }

const ids = (nodes: TreeNode[]): unknown[] =>
  nodes.map((node) => [node.id, ...ids(node.subcategories), ...node.items.map(({ id }) => id)])

it.each([
  ['a whole template, without what is empty', undefined, [[1, [2, [3, 31, 32]], [4, 41]]]],
  ['a rated item on the third level with all that is above it', lesson, [[1, [2, [3, 32]]]]],
  ['nothing of a lesson without ratings', { ...lesson, items: [] }, []],
])('shows %s', (_, shown, expected) => {
  const ratings = shown && shownRatings(shown, true)
  expect(ids(treeOf(template, { ratings }))).toEqual(expected)
})

it.each([
  ['staff', lesson, true, { score: 4, isFinal: true, comment: 'Gut', studentScore: undefined }],
  ['a student before the own rating', lesson, false, { studentScore: 4, isFinal: false, comment: null }],
  ['a student after it', { ...lesson, isPublishedByStudent: true }, false, { score: 4, studentScore: 2 }],
  ['a student who need not rate', { ...lesson, selfEvaluation: false }, false, { score: 4, isFinal: true }],
])('shows %s what is theirs to see', (_, shown, isStaff, expected) => {
  expect(shownRatings(shown, isStaff).get(32)).toMatchObject(expected)
})

it('knows how far the student is', () => {
  const progress = {
    categoriesProgress: { 4: 0 },
    evaluationsByItem: { 41: [{ id: 7, score: 3 }] },
    finishedItems: [41],
  } as unknown as InsightsLicenseProgress
  const [, fourth] = treeOf(template, { progress })[0]!.subcategories
  expect(fourth).toMatchObject({ progress: 0, items: [{ isFinished: true, evaluations: [{ id: 7 }] }] })
})
