import { readClipboard, writeClipboard } from '@/bridge/clipboard'
import { t } from '@/locales/I18n'
import { snackbar } from './snackbar'

export function useClipboard() {
  return {
    async copyToClipboard(text: string) {
      try {
        await writeClipboard(text)
        snackbar.show({ message: t('label.copied_to_clipboard'), timeout: 1500 })
      } catch (error) {
        console.error('Async: Could not copy text: ', error)
      }
    },
    readFromClipboard: readClipboard,
  }
}
