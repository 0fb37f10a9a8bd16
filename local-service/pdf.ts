import { Reply } from './answers'

const linesPerPage = 48

/** The standard fonts hold western letters alone; backslashes and brackets belong to the format. */
const shown = (line: string) =>
  line
    .replace(/ı/g, 'i')
    .replace(/[^\x20-\xff]/g, '?')
    .replace(/[\\()]/g, '\\$&')

function content(title: string, lines: string[]) {
  const text = lines.map((line) => `T* (${shown(line)}) Tj`).join('\n')
  return `BT /F1 16 Tf 50 790 Td (${shown(title)}) Tj /F1 10 Tf 15 TL T* ${text} ET`
}

/** An amount as documents show it. */
export const euros = (amount: unknown) =>
  `${Number(amount ?? 0)
    .toFixed(2)
    .replace('.', ',')} EUR`

/** A plain document in place of those that the real service lays out. */
export function pdf(title: string, lines: string[]): Reply {
  const pages: string[][] = []
  for (let from = 0; from === 0 || from < lines.length; from += linesPerPage)
    pages.push(lines.slice(from, from + linesPerPage))
  const objects = [
    '<</Type /Catalog /Pages 2 0 R>>',
    `<</Type /Pages /Count ${pages.length} /Kids [${pages.map((_, index) => `${4 + index * 2} 0 R`).join(' ')}]>>`,
    '<</Type /Font /Subtype /Type1 /BaseFont /Helvetica /Encoding /WinAnsiEncoding>>',
    ...pages.flatMap((page, index) => {
      const stream = content(title, page)
      return [
        `<</Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Resources <</Font <</F1 3 0 R>>>> /Contents ${5 + index * 2} 0 R>>`,
        `<</Length ${stream.length}>> stream\n${stream}\nendstream`,
      ]
    }),
  ]
  let file = '%PDF-1.4\n'
  const places = objects.map((object, index) => {
    const place = file.length
    file += `${index + 1} 0 obj ${object} endobj\n`
    return `${String(place).padStart(10, '0')} 00000 n \n`
  })
  const count = objects.length + 1
  file += `xref\n0 ${count}\n0000000000 65535 f \n${places.join('')}trailer <</Size ${count} /Root 1 0 R>>\nstartxref\n${file.length}\n%%EOF`
  return new Reply(Buffer.from(file, 'latin1'), { 'content-type': 'application/pdf' })
}
