import type { Catalogue } from '../I18n'
import de from './de.json'
import en from './en.json'
import fr from './fr.json'
import ro from './ro.json'
import ru from './ru.json'

/** The texts that no service sends, by language. What a service says for one of their keys wins. */
export const ownTexts: Record<string, Catalogue> = { de, en, fr, ro, ru }
