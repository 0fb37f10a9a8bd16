import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { Snackbar } from '@/entities'
import { deleteAllEntities } from '@/entities/core'
import { t } from '@/locales/I18n'
import { ServiceError, type Refusal } from '@/services/answers'
import { SchoolAdministratorsApi } from '@/services/SchoolAdministratorsApi'
import AdministratorForm from './AdministratorForm.vue'

const conflict = { error: 'email_in_use_by_deleted_user' }

test.each<[string, Refusal | null, sent: (string | null)[], field: string, message: string[]]>([
  ['a refused field', { message: 'No', errors: { phone: ['Bad phone'] } }, [null], 'Bad phone', []],
  ['a message alone', { message: 'Not now' }, [null], '', ['Not now']],
  ['no answer', null, [null], '', [t('messages.no_internet_connection')]],
  ['a deleted namesake, and yes', conflict, [null, 'true'], '', []],
  ['a deleted namesake, and no', conflict, [null], '', []],
])('%s: nothing is lost, and it is told in its place', async (name, refusal, sent, field, messages) => {
  deleteAllEntities()
  vi.stubGlobal('confirm', () => name.endsWith('yes'))
  const create = vi.spyOn(SchoolAdministratorsApi, 'create').mockReset()
  if (refusal) create.mockRejectedValueOnce(new ServiceError(422, refusal))
  else create.mockResolvedValueOnce(null)
  const row = { id: 7, active: true }
  create.mockResolvedValue({ data: row, status: 200, headers: {} } as never)
  const saved = vi.fn()
  await render(AdministratorForm, { props: { choices: { offices: [] }, saved } })
  await page.getByLabelText('Email').fill('new@example.com')
  await page.getByRole('button', { name: 'Save' }).click()
  await expect.poll(() => create.mock.calls.map(([form]) => form.get('releaseUsedEmail'))).toEqual(sent)
  await expect.poll(() => Snackbar.all().map(({ message }) => message)).toEqual(messages)
  if (field) await expect.element(page.getByText(field)).toBeVisible()
  await expect.element(page.getByLabelText('Email')).toHaveValue('new@example.com')
  expect(saved.mock.calls).toEqual(name.endsWith('yes') ? [[row]] : [])
})
