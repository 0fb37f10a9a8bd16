/*
 * Checks the three-way merge of a user's edits with what others have saved, and the comparison it
 * rests on.
 */
import { expect, it } from 'vitest'
import { isSame, withChanges } from './copy'

const licence = (licenseId: number, template: number | null = null) => ({ licenseId, template })

// Entries are matched by `licenseId`, or by their own value. The result keeps the order of what is
// saved now, and the user's additions follow: hence 1, 3, 2.
it.each<[what: string, before: unknown, edited: unknown, now: unknown, sent: unknown]>([
  ['a field that only others changed', { a: 1, b: 1 }, { a: 2, b: 1 }, { a: 1, b: 3 }, { a: 2, b: 3 }],
  ['a field that both changed', { a: 1 }, { a: 2 }, { a: 3 }, { a: 2 }],
  [
    'two people add a licence',
    [licence(1)],
    [licence(1), licence(2)],
    [licence(1), licence(3)],
    [1, 3, 2].map((id) => licence(id)),
  ],
  ['one removes what the other keeps', [1, 2, 3], [1, 3], [1, 2, 3, 4], [1, 3, 4]],
  ['one removes, the other adds', [1, 2], [1, 2, 5], [2], [2, 5]],
  [
    'both change one entry',
    [licence(1), licence(2)],
    [licence(1, 7), licence(2)],
    [licence(1), licence(2, 8)],
    [licence(1, 7), licence(2, 8)],
  ],
  ['a list that was emptied', [1, 2], [], [1, 2, 3], [3]],
])('%s: nobody undoes what the other has saved', (_, before, edited, now, sent) => {
  expect(withChanges(before, edited, now)).toEqual(sent)
})

// Files are no plain records, so they are compared by identity; 0 counts as a value, not as empty.
it('a file is the same only as itself, and what is emptied is the same as missing', () => {
  const file = new File(['a'], 'a.png')
  expect([
    isSame({ file }, { file }),
    isSame({ file }, { file: new File(['a'], 'a.png') }),
    isSame({ a: undefined }, {}),
    isSame([{ a: [1] }], [{ a: [1] }]),
    isSame({ a: null }, { a: '' }),
    isSame({ a: 0 }, { a: '' }),
  ]).toEqual([true, false, true, true, true, false])
})

// In the first case `edited` equals `before`, so without the last argument the saved 2 would stay
// and the user's return to 1 would be lost.
it.each([
  ['arrived, and the old value is put back', { a: 1 }, { a: 2 }, { a: 1 }],
  ['arrived, and something else is changed, too', { a: 2, b: 1 }, { a: 2 }, { a: 2, b: 1 }],
  ['never arrived', { a: 2 }, { a: 1 }, { a: 2 }],
])('what was sent without an answer %s', (_, edited, now, sent) => {
  expect(withChanges({ a: 1 }, edited, now, { a: 2 })).toEqual(sent)
})
