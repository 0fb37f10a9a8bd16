import { call } from './plugins'

export const canWriteFiles = () =>
  call('Filesystem', async (files) => (await files.checkPermissions()).publicStorage !== 'denied')

function dataUrl(file: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(file)
  })
}

/** Writes into the device's Documents folder, with the folders on the way; gives the file's address. */
export const writeDocument = (path: string, file: Blob) =>
  call('Filesystem', async (files) => {
    // The folder's name as the plugin knows it: its list of names would load the whole plugin.
    const directory = 'DOCUMENTS' as never
    const { uri } = await files.writeFile({ path, data: await dataUrl(file), directory, recursive: true })
    return uri
  })

/** Lets the user choose the app that shows the file. */
export const openFile = (filePath: string, contentType: string) =>
  call('FileOpener', (opener) => opener.open({ filePath, contentType, openWithDefault: false }))
