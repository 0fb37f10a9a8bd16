import { expect, test } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { createMemoryHistory, createRouter } from 'vue-router'
import { License } from '@/entities/License'
import { figure } from '@/helpers/texts'
import { t } from '@/locales/I18n'
import EducationLicenseProgressCard from './EducationLicenseProgressCard.vue'
import LicenseProgressCard from './LicenseProgressCard.vue'

const licenseId = 1

test('a licence whose progress could not be loaded shows its badge and its way, and no 0 %', async () => {
  License.create([{ id: licenseId, name: 'B', icon: 'B', forPractice: true }])
  const routes = [{ path: '/', component: {} }]
  const router = createRouter({ history: createMemoryHistory(), routes })
  const props = { licenseId, detailsTo: '/' }
  await render(EducationLicenseProgressCard, { props, global: { plugins: [router] } })
  await expect.element(page.getByRole('link', { name: `${t('btn.details')}: B` })).toBeVisible()
  expect(document.body.textContent).not.toContain('%')
})

test('the start page says what is asked, what is done, and what any number of will do', async () => {
  License.create([{ id: licenseId, name: 'B', icon: 'B' }])
  const progress = {
    licenseId,
    practiceProgress: 50,
    practiceNormalsIs: 7,
    practiceNormalsShould: 0,
    practiceOverlandsIs: 3.5,
    practiceOverlandsShould: 4,
    practiceNightsShould: 0,
  }
  await render(LicenseProgressCard, { props: { progress } })
  await expect.element(page.getByText(`${figure(3.5)} / 4`)).toBeVisible()
  await expect.element(page.getByText('88%')).toBeVisible()
  await expect.element(page.getByText('7', { exact: true })).toBeVisible()
  await expect.element(page.getByText(t('lesson_type.night'))).not.toBeInTheDocument()
  await page.getByRole('button').click()
  await expect.element(page.getByText(t('lesson_type.night'))).toBeVisible()
  await expect.element(page.getByText(t('label.not_required')).last()).toBeVisible()
})
