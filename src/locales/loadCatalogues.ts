import { LocalesApi } from '@/services/LocalesApi'
import { I18n, loadFallback } from './I18n'
import { Locale } from './Locale'

/** Takes over the service's texts, when it sends any, and the language that was saved on the device. */
export async function loadCatalogues() {
  let isWhole = false
  try {
    const answer = await LocalesApi.locales()
    if (answer) {
      for (const [code, catalogue] of Object.entries(answer.data)) I18n.install(code, catalogue)
      // The other languages have gaps.
      isWhole = Boolean(answer.data.de) && Locale.savedLocale === 'de'
    }
  } catch (error) {
    console.error(error)
  }
  if (!isWhole) await loadFallback()
  Locale.init()
}
