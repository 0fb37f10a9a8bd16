import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { StudentEntity } from '@/entities/StudentEntity'
import { t } from '@/locales/I18n'
import { StudentsApi } from '@/services/StudentsApi'
import BulkStudentsActions from './BulkStudentsActions.vue'
import VaccinationWidget from './VaccinationWidget.vue'

// No page shows these yet.
test('a vaccination is approved when the student asks for it', async () => {
  const approve = vi.spyOn(StudentsApi, 'setVaccinationStatus')
  approve.mockResolvedValue({ data: undefined, status: 200, headers: {} })
  StudentEntity.create([{ id: 1 }, { id: 2, vaccinationStatus: 'REQUESTED' }])
  const { rerender } = await render(VaccinationWidget, { props: { student: StudentEntity.find(1)! } })
  const button = page.getByRole('button', { name: t('btn.approve') })
  expect(button.query()).toBeNull()
  await rerender({ student: StudentEntity.find(2)! })
  await button.click()
  await expect.poll(() => StudentEntity.find(2)?.vaccinationStatus).toBe('APPROVED')
  expect(approve).toHaveBeenCalledExactlyOnceWith(2)
})

test('the selection can be cleared', async () => {
  const { emitted } = await render(BulkStudentsActions, { props: { modelValue: [1, 2] } })
  await expect.element(page.getByText('2 students selected.')).toBeVisible()
  await page.getByRole('button', { name: t('btn.clear_selection') }).click()
  expect(emitted('update:modelValue')).toEqual([[[]]])
})
