import { EnglishMessages } from '../../src/locales/en'
import codes from './de/codes.json'
import features from './de/features.json'
import label from './de/label.json'
import messages from './de/messages.json'
import notifications from './de/notifications.json'
import pages from './de/pages.json'
import fr from './fr.json'
import ro from './ro.json'
import ru from './ru.json'

const de = { ...pages, ...label, ...messages, ...notifications, ...codes, ...features }

/** The texts that the service delivers: German whole, the others as far as they go. */
export const locales = { de, en: EnglishMessages, fr, ro, ru }

/** The German text of a key, for files and mails that the service writes. */
export function textOf(key: string): string {
  const text = key.split('.').reduce<unknown>((group, name) => (group as Record<string, unknown>)?.[name], de)
  return typeof text === 'string' ? text : ''
}
