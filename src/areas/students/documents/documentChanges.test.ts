/*
 * Checks that changes made while the list is still loading are applied to the late answer too.
 */
import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { useLoaded } from '@/composables/useLoaded'
import { question } from '@/helpers/questions'
import type { StudentDocumentRecord } from '@/services/StudentsApi'
import { documentChanges } from './documentChanges'

const [deleted, signed, added] = [1, 2, 3].map(
  (id) => ({ id, isSignedByStudent: false }) as StudentDocumentRecord,
)

test('an answer that was on its way takes no change back, and brings no document twice', async () => {
  // Filled in by `send`, so that the test decides when the answer arrives.
  let answer: (documents: StudentDocumentRecord[]) => void = () => {}
  const send = async () => ({
    data: await question(new Promise<StudentDocumentRecord[]>((resolve) => (answer = resolve))),
  })
  // The scope stands in for a component, as the composable runs outside of one.
  const documents = effectScope().run(() => useLoaded(send, []))!
  const changes = documentChanges(documents.change)
  changes.deleted(1)
  changes.signed(2)
  changes.added(added!)
  // The answer still has 1, shows 2 unsigned and already holds 3. The result must lack 1, show 2
  // as signed and hold 3 once.
  answer([deleted!, signed!, added!])
  await vi.waitFor(() => expect(documents.loading).toBe(false))
  expect(documents.value).toMatchObject([{ id: 2, isSignedByStudent: true }, { id: 3 }])
})
