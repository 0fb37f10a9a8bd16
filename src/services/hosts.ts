import { storage } from '@/helpers/storage'
import { settings } from '@/settings'

type Environment = 'prod' | 'dev'

function hostOf(environment: Environment) {
  return environment === 'dev' ? settings.developmentApiHost : settings.apiHost
}

let current = hostOf(storage.oneOf('appenv', ['prod', 'dev'], 'prod'))

/** The host of the service, chosen once at each start. */
export function apiHost(): string {
  return current
}

/** The one that shipped programs use, whatever the environment. */
export function productionApiHost(): string {
  return settings.apiHost
}

export function chooseEnvironment(environment: Environment) {
  storage.set('appenv', environment)
  current = hostOf(environment)
}

/** Where browsers find the program that belongs to the service of this app. */
export function webAppOrigin(): string {
  const isDevelopment = current !== settings.apiHost
  const host = isDevelopment ? settings.developmentWebAppHost : settings.webAppHost
  return host === 'localhost' ? location.origin : `https://${host}`
}
