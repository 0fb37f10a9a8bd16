// The settings of a build for a real service, looked at before it begins. `src/settings.ts` says what each is for.
import { createPublicKey } from 'node:crypto'
import { loadEnv, runnerImport, type Plugin } from 'vite'

type Values = Record<string, string | undefined>

function canBe(read: (value: string) => unknown) {
  return (value: string) => {
    try {
      return Boolean(read(value))
    } catch {
      return false
    }
  }
}

/** Which settings, what they must be, and whether one is. */
const forms: [names: RegExp, form: string, isRight: (value: string) => boolean][] = [
  [
    /API_HOST|UPDATE_SERVER|SCRIPT|URL|TUTORIALS/,
    'an address such as https://api.example.com',
    (value) => /^https?:\/\/\S+$/.test(value),
  ],
  [/WEB_APP_HOST/, 'the name of a host, such as app.example.com', (value) => /^[\w.-]+$/.test(value)],
  [/APP_ID/, 'an id such as com.example.app', (value) => /^[a-z][a-z\d]*(\.[a-z][a-z\d]*)+$/i.test(value)],
  [/APP_STORE_ID/, 'a number such as 123456789', (value) => /^\d+$/.test(value)],
  [/REALTIME_KEY/, '20 lower-case letters and digits', (value) => /^[a-z\d]{20}$/.test(value)],
  [/PUSH_PROJECT/, 'a configuration in JSON', canBe(JSON.parse)],
  [/BUNDLE_KEY/, 'a public key as PEM', canBe(createPublicKey)],
]

/** Throws a sentence for each setting that is wrong, or missing beside the others. */
export function checkSettings(values: Values, isForPhones = false) {
  const needed = [
    ['VITE_REALTIME_KEY', 'VITE_IMPRINT_URL', 'VITE_PRIVACY_URL'],
    isForPhones && ['VITE_API_HOST', 'VITE_WEB_APP_HOST', 'VITE_APP_ID'],
    isForPhones && values.VITE_UPDATE_SERVER && 'VITE_APP_STORE_ID',
  ].flatMap((names) => names || [])
  const faults = forms.flatMap(([names, form, isRight]) =>
    [...new Set([...needed, ...Object.keys(values)])]
      .filter((name) => name.startsWith('VITE_') && names.test(name))
      .filter((name) => (values[name] ? !isRight(values[name]) : needed.includes(name)))
      .map((name) => `${name} is ${values[name] ? 'not' : 'missing:'} ${form}.`),
  )
  if (faults.length) throw new Error(faults.join('\n'))
}

export const settings = (): Plugin => ({
  name: 'settings',
  apply: (_, { command, mode }) => command === 'build' && mode === 'service',
  configResolved: ({ env }) => checkSettings(env as Values),
})

/** What the phone projects have to know of them, as the program itself reads it. */
export async function phoneSettings() {
  const values = loadEnv('service', '.', 'VITE_')
  checkSettings(values, true)
  Object.assign(process.env, values)
  return (await runnerImport<typeof import('../src/settings')>('./src/settings.ts')).module.settings
}
