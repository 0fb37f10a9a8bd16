import { FileSaver, safeFileName } from './FileSaver'

export interface PdfDocument {
  /** With its ending. */
  name: string
  content: Blob
}

/** Each document of an archive under a name of its own, also on devices that take "A" and "a" for the same. */
export function archiveNames(names: readonly string[]): string[] {
  const taken = new Set<string>()
  return names.map((given) => {
    const name = safeFileName(given)
    const [, stem, ending] = /^(.*?)(\.\w{1,5})?$/s.exec(name)!
    let free = name
    for (let number = 2; taken.has(free.toLowerCase()); number++) free = `${stem} (${number})${ending ?? ''}`
    taken.add(free.toLowerCase())
    return free
  })
}

/** One document as it is, several in one archive, which is named after the folder: "Rechnungen_3.zip". */
export async function saveDocuments(documents: readonly PdfDocument[], folder: string): Promise<void> {
  const [first] = documents
  if (first && documents.length === 1)
    return new FileSaver([first.content]).setType('application/pdf').saveToDevice(first.name, folder)

  const { zipSync } = await import('fflate')
  const names = archiveNames(documents.map(({ name }) => name))
  const contents = await Promise.all(documents.map(({ content }) => content.arrayBuffer()))
  const files = Object.fromEntries(names.map((name, index) => [name, new Uint8Array(contents[index]!)]))
  // The documents are packed already.
  const archive = zipSync(files, { level: 0 })
  await new FileSaver([archive]).setType('blob').saveToDevice(`${folder}_${documents.length}.zip`, folder)
}
