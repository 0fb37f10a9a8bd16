import { createPinia, defineStore } from 'pinia'
import { expect, it } from 'vitest'
import { createApp } from 'vue'
import type { Answer } from '@/services/answers'
import { loadedList } from './loadedList'
import { resetStores, resettable } from './reset'

const rows = (data: string[]): Answer<string[]> => ({ status: 200, headers: {}, data })

it('keeps the rows of the latest load alone, and none that come after signing out', async () => {
  createApp({}).use(createPinia().use(resettable))
  const answers: ((answer: Answer<string[]> | false) => void)[] = []
  let stored: string[] = []
  const list = defineStore(
    'pupils',
    loadedList(
      'Pupils',
      () => new Promise<Answer<string[]> | false>((resolve) => answers.push(resolve)),
      (sent) => (stored = sent),
    ),
  )()

  const loads = [list.fetchPupils(), list.fetchPupils()]
  answers[0]!(rows(['old']))
  await loads[0]
  expect([stored, list.loadingPupils]).toEqual([[], true])
  answers[1]!(rows(['new']))
  await loads[1]
  expect([stored, list.loadingPupils, list.failed]).toEqual([['new'], false, false])

  const dropped = list.fetchPupils()
  answers[2]!(false)
  await dropped
  expect([stored, list.failed]).toEqual([['new'], true])

  const last = list.fetchPupils()
  resetStores()
  answers[3]!(rows(['of the last user']))
  await last
  expect([stored, list.failed]).toEqual([['new'], false])
})
