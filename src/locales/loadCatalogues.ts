import { LocalesApi } from '@/services/LocalesApi'
import { I18n, loadFallback } from './I18n'
import { Locale } from './Locale'
import { ownTexts } from './own'

/** Takes over the service's texts, when it sends any, and the language that was saved on the device. */
export async function loadCatalogues() {
  let isThere = false
  try {
    const answer = await LocalesApi.locales()
    if (answer) {
      // A language that the service lacks is English throughout.
      for (const [code, catalogue] of Object.entries(answer.data))
        I18n.install(code, catalogue && ownTexts[code], catalogue)
      isThere = Boolean(answer.data[Locale.savedLocale])
    }
  } catch (error) {
    console.error(error)
  }
  if (!isThere) await loadFallback()
  Locale.init()
}
