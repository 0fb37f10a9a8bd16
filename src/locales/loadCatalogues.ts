import { LocalesApi } from '@/services/LocalesApi'
import { I18n, loadFallback, loadOwnTexts } from './I18n'
import { Locale } from './Locale'

/** Takes over the service's texts, when it sends any, and the language that was saved on the device. */
export async function loadCatalogues() {
  let isThere = false
  try {
    const [answer, own] = await Promise.all([LocalesApi.locales(), loadOwnTexts()])
    if (answer) {
      // A language that the service lacks is English throughout.
      for (const [code, catalogue] of Object.entries(answer.data))
        I18n.install(code, catalogue && own[code], catalogue)
      isThere = Boolean(answer.data[Locale.savedLocale])
    }
  } catch (error) {
    console.error(error)
  }
  if (!isThere) await loadFallback()
  Locale.init()
}
