import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { EventBus } from '@/helpers/EventBus'
import { question } from '@/helpers/questions'
import type { Answer } from '@/services/answers'
import { useVehicleRecords } from './useVehicleRecords'

it('keeps what was saved while an older list was on its way', async () => {
  type List = Answer<{ id: number }[]>
  let answer: (list: List) => void = () => {}
  const list = effectScope().run(() =>
    useVehicleRecords('expense', 7, {
      load: () => question(new Promise<List>((resolve) => (answer = resolve))),
      destroy: vi.fn(),
    }),
  )!
  EventBus.emit('expense-created', { vehicleId: 7, record: { id: 2 } })
  answer({ status: 200, headers: {}, data: [{ id: 1 }] })
  await vi.waitFor(() => expect(list.rows).toEqual([{ id: 1 }, { id: 2 }]))
})
