/*
 * Checks which parts of the general settings reach the form data once generalSettings and
 * flatMultipart have both run.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test } from 'vitest'
import { flatMultipart } from '@/helpers/formData'
import { useSchoolStore } from '@/stores/school'
import { generalSettings } from './generalSettings'

test('what is emptied or switched off is left out, and the logo is sent only when it is new', () => {
  // Stores need an active pinia when no app has installed one.
  setActivePinia(createPinia())
  const values = generalSettings({
    ...useSchoolStore().$state,
    name: 'Nordlicht',
    avatar: 'https://example.com/logo.png',
    enabledLocales: ['en', 'fr'],
    mobile: '0171',
    includeMissedLessonsInWorkingTime: true,
  })
  // Not set above, yet sent: the durations are 45 here, and numbers become text in a form.
  const durations = { lessonDuration: '45', normalLessonDuration: '45', specialLessonDuration: '45' }
  expect([...flatMultipart(values)]).toEqual([
    ['name', 'Nordlicht'],
    ['enabledLocales[]', 'en'],
    ['enabledLocales[]', 'fr'],
    ['mobile', '0171'],
    ...Object.entries(durations),
    ['includeMissedLessonsInWorkingTime', 'true'],
  ])

  // The stored logo was an address in text and was left out above; a File is sent.
  const logo = new File(['logo'], 'logo.png')
  const emptied = { enabledLocales: [], mobile: '', includeMissedLessonsInWorkingTime: false }
  // Repeated names would collapse to the last one here, which does no harm as no locales are left.
  expect(Object.fromEntries(flatMultipart({ ...values, ...emptied, avatar: logo }))).toEqual({
    name: 'Nordlicht',
    avatar: logo,
    ...durations,
  })
})
