/*
 * Checks each reader against four document states and compares the rights that rightsTo works out
 * with a table of letters. A right that is granted adds its letter in the fixed order s, a, S, D,
 * so a cell must list its letters in that order to match.
 */
import { expect, test } from 'vitest'
import { rightsTo, type Reader } from './documentRights'

const upload = { createdAt: '2026-01-05 10:00:00', canBeDeleted: true }
/**
 * The three uploaded states may all be deleted, so a missing D there comes from the reader or from
 * the signature still awaited.
 */
const states = {
  waiting: { ...upload, requiresStudentSignature: true, isPreviewed: false },
  read: { ...upload, requiresStudentSignature: true, isPreviewed: true },
  kept: { ...upload, requiresStudentSignature: false, isPreviewed: true },
  missing: { createdAt: null, canBeDeleted: false, requiresStudentSignature: false, isPreviewed: false },
}

/** For each state: sees (s), is asked to sign (a), can sign (S), can delete (D). */
test.each<[Reader, Record<keyof typeof states, string>]>([
  ['school-administrator', { waiting: 'saS', read: 'saS', kept: 'sD', missing: 's' }],
  ['teacher', { waiting: 's', read: 's', kept: 'sD', missing: 's' }],
  ['student', { waiting: 'sa', read: 'saS', kept: 'sD', missing: 's' }],
  ['parent of a minor', { waiting: 'sa', read: 'saS', kept: 's', missing: '' }],
  ['parent of an adult', { waiting: 's', read: 's', kept: 's', missing: '' }],
])('what a %s may do with a document', (reader, expected) => {
  const found = Object.entries(states).map(([state, document]) => {
    const { isVisible, isSigner, canSign, canDelete } = rightsTo(document, reader)
    return [
      state,
      [isVisible && 's', isSigner && 'a', canSign && 'S', canDelete && 'D'].filter(Boolean).join(''),
    ]
  })
  expect(Object.fromEntries(found)).toEqual(expected)
})
