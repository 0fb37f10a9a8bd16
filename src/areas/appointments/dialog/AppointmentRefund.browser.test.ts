import { beforeEach, expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { EventBus } from '@/helpers/EventBus'
import { t } from '@/locales/I18n'
import { AppointmentsApi } from '@/services/AppointmentsApi'
import AppointmentRefund from './AppointmentRefund.vue'

const lesson = { id: 9, type: 'PRACTICE', start: '2026-01-13 10:00:00', duration: 90, cost: 130 } as const
let refunded = 0
beforeEach(() => {
  vi.restoreAllMocks()
  refunded = 0
  vi.spyOn(AppointmentsApi, 'get').mockImplementation(async () => ({
    status: 200,
    headers: {},
    data: { ...lesson, refundedAmount: String(refunded) },
  }))
})

it('money whose refund was not answered is not sent twice, and the chosen share stays', async () => {
  const send = vi.spyOn(AppointmentsApi, 'refund_practice').mockImplementation(async () => {
    refunded = 32.5
    return false
  })
  await render(AppointmentRefund, { props: { appointmentId: 9 } })
  const button = page.getByRole('button', { name: t('btn.refund'), exact: true })
  await page.getByText('25%', { exact: true }).click()
  EventBus.emit('news-missed')
  await button.click()
  await expect.element(page.getByText('(25%)')).toBeVisible()
  await expect.element(button).toBeDisabled()
  expect(send.mock.calls).toEqual([[9, { amount: 32.5 }]])
})

it('what a colleague has refunded meanwhile is not refunded again', async () => {
  const send = vi.spyOn(AppointmentsApi, 'refund_practice').mockResolvedValue(false)
  await render(AppointmentRefund, { props: { appointmentId: 9 } })
  await page.getByText('50%', { exact: true }).click()
  refunded = 65
  await page.getByRole('button', { name: t('btn.refund'), exact: true }).click()
  await expect.element(page.getByText('(50%)')).toBeVisible()
  expect(send).not.toHaveBeenCalled()
})
