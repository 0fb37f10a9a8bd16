/*
 * Names attendance lists after their lessons and saves them on the device. `saveLists` writes a
 * single list as a PDF; otherwise it packs the lists into one archive, under the names from
 * `archiveNames`. Names and contents are matched by position, so both have to keep the order of
 * `lists`.
 */
import type { AppointmentEntity } from '@/entities/AppointmentEntity'
import { FileSaver, safeFileName } from '@/helpers/FileSaver'

type Lesson = Pick<
  AppointmentEntity,
  'teacherName' | 'teacherFullName' | 'formattedDate' | 'startTime' | 'endTime'
>

export interface AttendanceList {
  lesson: Lesson
  content: Blob
}

const folder = 'Anwesenheitsliste'

function nameOf({ teacherName, teacherFullName, formattedDate, startTime, endTime }: Lesson) {
  // Missing parts drop out before joining and leave no double space.
  return [folder, teacherName || teacherFullName, formattedDate, startTime, endTime].filter(Boolean).join(' ')
}

/** Each list under a name of its own, also on devices that take "A" and "a" for the same. */
export function archiveNames(lessons: readonly Lesson[]): string[] {
  const taken = new Set<string>()
  return lessons.map((lesson) => {
    const name = safeFileName(nameOf(lesson))
    let free = name
    // Only the comparison is in lower case; the name keeps its spelling. With "a" and "a (2)"
    // taken, the next "A" becomes "A (3)".
    for (let number = 2; taken.has(free.toLowerCase()); number++) free = `${name} (${number})`
    taken.add(free.toLowerCase())
    return `${free}.pdf`
  })
}

/** One list as it is, several in one archive. */
export async function saveLists(lists: readonly AttendanceList[]): Promise<void> {
  const [first] = lists
  if (first && lists.length === 1)
    return new FileSaver([first.content])
      .setType('application/pdf')
      .saveToDevice(`${nameOf(first.lesson)}.pdf`, folder)

  const { zipSync } = await import('fflate')
  const names = archiveNames(lists.map(({ lesson }) => lesson))
  const contents = await Promise.all(lists.map(({ content }) => content.arrayBuffer()))
  // The names become keys here, so a repeated one would replace an earlier list.
  const files = Object.fromEntries(names.map((name, index) => [name, new Uint8Array(contents[index]!)]))
  // The documents are packed already.
  const archive = zipSync(files, { level: 0 })
  await new FileSaver([archive]).setType('blob').saveToDevice(`${folder}_${lists.length}.zip`, folder)
}
