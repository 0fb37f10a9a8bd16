import { createPinia } from 'pinia'
import { expect, it } from 'vitest'
import { createApp } from 'vue'
import { AppointmentEntity } from '@/entities'
import type { UserRecord } from '@/services/UserApi'
import { useAuthStore } from '@/stores/auth'
import { useTeachersStore } from '@/stores/teachers'
import { useAppointmentsDots } from './useAppointmentsDots'

it.each([
  ['an own lesson with a hidden instructor', 2, [1], ['green']],
  ["another's lesson with a hidden instructor", 2, [7], undefined],
  ["another's lesson with an instructor of others", 9, [7], undefined],
])('%s: its mark', (_, teacherId, studentsIds, colors) => {
  createApp({}).use(createPinia())
  useAuthStore().authUser = { id: 1, type: 'student', teachersIds: [2, 3] } as UserRecord
  useTeachersStore().activeIds = [3]
  AppointmentEntity.create({
    id: 5,
    type: 'PRACTICE',
    start: '2030-03-05 10:00:00',
    teacherId,
    studentsIds,
  })
  expect(useAppointmentsDots().value['2030-03-05']?.map(({ color }) => color)).toEqual(colors)
})
