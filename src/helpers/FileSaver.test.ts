import { expect, test, vi } from 'vitest'
import { FileSaver, safeFileName } from './FileSaver'

test.each([
  ['Rechnung 12/2026.pdf', 'Rechnung 12_2026.pdf'],
  ['..\\..\\start.bat', '.._.._start.bat'],
  ['..', '__'],
  ['B-AB 123\u0000\n.csv', 'B-AB 123__.csv'],
  [' Grün, Änne.pdf ', 'Grün, Änne.pdf'],
  ['Liste 19:00 "neu".pdf', 'Liste 19_00 _neu_.pdf'],
  [`${'ä'.repeat(300)}.csv`, `${'ä'.repeat(118)}.csv`],
])('the file name %j leads to no other folder, and every device takes it', (name, safe) => {
  expect(safeFileName(name)).toBe(safe)
})

test.each([
  ['Vertrag Dr. Weiß', 'Vertrag Dr. Weiß.pdf'],
  ['Rechnung 12.PDF', 'Rechnung 12.PDF'],
])('%j is saved as %j', async (given, saved) => {
  const link = { download: '', click() {} }
  vi.stubGlobal('document', { createElement: () => link })
  await new FileSaver(['%PDF']).setType('application/pdf').saveToDevice(given)
  expect(link.download).toBe(saved)
})
