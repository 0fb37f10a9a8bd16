import axios, { AxiosError } from 'axios'
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { h } from 'vue'
import { VApp } from 'vuetify/components'
import { useSubmit } from '@/composables/useSubmit'
import { t } from '@/locales/I18n'
import { ApiClient } from '@/services/http'
import { useMainStore } from '@/stores/main'
import { provideSession } from '@/stores/session'
import ErrorBottomSheet from './ErrorBottomSheet.vue'
import Snackbars from './snackbars/Snackbars.vue'

function answer(status: number, data: object) {
  const response = { status, data, headers: {}, statusText: '', config: {} as never }
  const request = vi.spyOn(axios, 'request')
  if (status < 400) request.mockResolvedValueOnce(response)
  else request.mockRejectedValueOnce(new AxiosError('refused', undefined, undefined, undefined, response))
}

it('tells the refusal of its own action, and leaves all others to the message on screen', async () => {
  provideSession()
  await render({ render: () => h(VApp, () => [h(Snackbars), h(ErrorBottomSheet)]) })
  const main = useMainStore()
  const { submit: act } = useSubmit({
    send: (_: string) => ApiClient.post('/appointments/practices', {}, { isToldByCaller: true }),
    tell: main.tellInSheet,
  })

  answer(200, {})
  await act('one')
  answer(500, { message: 'Der Dienst ist gestört.' })
  await ApiClient.get('/elsewhere').catch(() => undefined)
  await expect.element(page.getByRole('alert')).toHaveTextContent('Der Dienst ist gestört.')

  answer(400, { message: 'Belegt.', errors: { start: ['Belegt.', 'Zu früh.'], end: ['Zu früh.'] } })
  expect(await act('one')).toBe(false)
  const sheet = page.getByRole('alertdialog')
  await expect.element(sheet).toHaveTextContent('Belegt.Zu früh.Zu früh.')
  expect(page.getByRole('alert').elements()).toHaveLength(1)
  await sheet.getByRole('button').click()
  expect(main.errorBottomSheet.status).toBeNull()

  answer(403, { message: 'Nicht erlaubt.', errors: null })
  answer(400, { message: 'Zu spät.' })
  answer(200, {})
  await Promise.all(['one', 'two', 'three'].map((name) => act(name)))
  await expect.element(sheet).toHaveTextContent('Nicht erlaubt.')
  await sheet.getByRole('button').click()
  await expect.element(sheet).toHaveTextContent('Zu spät.')
  await userEvent.keyboard('{Escape}')
  expect(main.errorBottomSheet.status).toBeNull()

  // A gateway answers in the service's place.
  answer(502, {})
  await act('one')
  await expect.element(sheet).toHaveTextContent(t('label.something_gone_wrong'))
})
