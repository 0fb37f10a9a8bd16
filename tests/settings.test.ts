import { expect, test } from 'vitest'
import { checkSettings } from '../scripts/settings'

const service = {
  VITE_API_HOST: 'https://api.example.com',
  VITE_REALTIME_KEY: 'abcdefghij0123456789',
  VITE_IMPRINT_URL: 'https://example.com/imprint',
  VITE_PRIVACY_URL: 'https://example.com/privacy',
}
const app = { ...service, VITE_WEB_APP_HOST: 'app.example.com', VITE_APP_ID: 'com.example.app' }

test.each([
  ['web', {}, 'VITE_REALTIME_KEY is missing'],
  ['web', { ...service, VITE_PRIVACY_URL: '' }, 'VITE_PRIVACY_URL is missing'],
  ['web', service, undefined],
  ['web', { ...service, VITE_IMPRINT_URL: 'example.com' }, 'VITE_IMPRINT_URL is not'],
  ['phones', {}, 'VITE_API_HOST is missing'],
  ['phones', app, undefined],
  ['phones', { ...app, VITE_APP_ID: undefined }, 'VITE_APP_ID is missing'],
  ['phones', { ...app, VITE_WEB_APP_HOST: 'https://app.example.com' }, 'VITE_WEB_APP_HOST is not'],
  ['phones', { ...app, VITE_UPDATE_SERVER: 'https://example.com' }, 'VITE_APP_STORE_ID is missing'],
  ['phones', { ...app, VITE_BUNDLE_KEY: 'MIIB' }, 'VITE_BUNDLE_KEY is not'],
])('a build for %s with %j is told: %s', (target, values, fault) => {
  const check = () => checkSettings(values, target === 'phones')
  if (fault) expect(check).toThrow(fault)
  else check()
})
