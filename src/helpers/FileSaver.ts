import { format } from 'date-fns'
import { canWriteFiles, openFile, writeDocument } from '@/bridge/files'
import { platform } from '@/bridge/device'
import { t } from '@/locales/I18n'
import { showAlert, showConfirm } from './NativeDialogs'

const extensions: Record<string, string> = { 'application/pdf': '.pdf', blob: '.zip' }

/** Bytes that every device allows, less some for a number that tells a name from another. */
const longestName = 240

function shortened(name: string): string {
  const bytes = new TextEncoder().encode(name)
  if (bytes.length <= longestName) return name
  const ending = /\.\w{1,5}$/.exec(name)?.[0] ?? ''
  // The decoder keeps back a character that was cut in two.
  const stem = new TextDecoder().decode(bytes.subarray(0, longestName - ending.length), { stream: true })
  return stem.trimEnd() + ending
}

/**
 * Names come from students, number plates and the service: none of them may lead to another folder, or be one that a
 * device refuses.
 */
export function safeFileName(name: string): string {
  const safe = name.replace(/[/\\<>:"|?*\u0000-\u001f\u007f]/g, '_').trim()
  return shortened(/^\.+$/.test(safe) ? safe.replaceAll('.', '_') : safe)
}

/** Puts a file that was made or received onto the device, or into the browser's downloads. */
export class FileSaver {
  private type: string | undefined

  constructor(private readonly parts: BlobPart[]) {}

  setType(type: 'application/pdf' | 'text/csv' | 'blob') {
    this.type = type
    return this
  }

  async saveToDevice(fileName = '', folder = ''): Promise<void> {
    const type = this.type
    if (!type)
      throw new Error(
        'The file type is not defined. Define the type first using the `setType(<type: string>)` method.',
      )
    const given = safeFileName(fileName) || `quorvia_${format(new Date(), 'dd-MM-y_hh-mm-ss')}`
    // Left to themselves, browsers add no ending after "Dr. Weiß".
    const name = /\.(pdf|csv|zip)$/i.test(given) ? given : given + (extensions[type] ?? '.txt')
    const file = new Blob(this.parts, { type })
    if (platform() === 'web') download(file, name)
    else await write(file, ['quorvia', safeFileName(folder), name].filter(Boolean).join('/'))
  }
}

function download(file: Blob, name: string) {
  const link = Object.assign(document.createElement('a'), { href: URL.createObjectURL(file), download: name })
  link.click()
  // The browser reads the file after the click.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
}

async function write(file: Blob, path: string) {
  try {
    if (!(await canWriteFiles()))
      return await showAlert(t('label.permission_denied'), t('label.no_save_file_permission'))
    const saved = await writeDocument(path, file)
    // Phones know no type "blob".
    const contentType = file.type === 'blob' ? 'application/zip' : file.type
    const question = {
      title: t('label.file_saved'),
      text: t('label.file_saved_in_the_documents_folder'),
      action: t('btn.open'),
    }
    if (await showConfirm(question)) await openFile(saved, contentType).catch(console.error)
  } catch (error) {
    console.error(error)
    await showAlert(t('label.couldnt_save_the_file'), t('label.there_was_an_error_while_saving_the_file'))
  }
}
