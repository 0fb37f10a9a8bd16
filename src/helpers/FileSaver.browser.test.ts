import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { FileSaver } from './FileSaver'

const alert = vi.fn(async () => {})
const confirm = vi.fn(async () => ({ value: true }))
const open = vi.fn(async () => {})
const writeFile = vi.fn(async ({ path }: { path: string }) => ({ uri: `file:///documents/${path}` }))
let publicStorage: 'granted' | 'denied'

beforeEach(() => {
  vi.clearAllMocks()
  publicStorage = 'granted'
  globalThis.quorviaTestDevice = {
    platform: 'android',
    Dialog: { alert, confirm },
    FileOpener: { open },
    Filesystem: { checkPermissions: async () => ({ publicStorage }), writeFile },
  }
})
afterEach(() => (globalThis.quorviaTestDevice = undefined))

test('a phone keeps a file in its documents and opens it on request', async () => {
  await new FileSaver(['PDF']).setType('blob').saveToDevice('Rechnungen 1/2.zip', '../Rechnungen')
  const path = 'quorvia/.._Rechnungen/Rechnungen 1_2.zip'
  const written = { path, data: `data:blob;base64,${btoa('PDF')}`, directory: 'DOCUMENTS', recursive: true }
  expect(writeFile).toHaveBeenCalledExactlyOnceWith(written)
  const filePath = `file:///documents/${path}`
  const opened = { filePath, contentType: 'application/zip', openWithDefault: false }
  expect(open).toHaveBeenCalledExactlyOnceWith(opened)
})

test('without the permission nothing is written, and the user learns why', async () => {
  publicStorage = 'denied'
  await new FileSaver(['PDF']).setType('application/pdf').saveToDevice()
  expect(writeFile).not.toHaveBeenCalled()
  expect(alert).toHaveBeenCalledWith(expect.objectContaining({ title: 'Permission denied' }))
})

test('a browser downloads the file, under a name of its own when none is given', async () => {
  globalThis.quorviaTestDevice = undefined
  const click = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  await new FileSaver(['PDF']).setType('application/pdf').saveToDevice(' ')
  const link = click.mock.contexts.at(-1) as HTMLAnchorElement
  expect(link.download).toMatch(/^quorvia_\d\d-\d\d-\d{4}_\d\d-\d\d-\d\d\.pdf$/)
  expect(await (await fetch(link.href)).text()).toBe('PDF')
})
