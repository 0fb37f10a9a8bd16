/*
 * Serves the versions of the program with their notes, and remembers for each version who has not
 * seen it yet. Publishing puts the ids of all current accounts into `unseenBy`; reporting versions
 * as seen takes the caller's id out again. Reading filters twice, versions by that set when
 * `unseen` is asked for, and notes by the type of the user.
 */
import type { PatchNote } from '../src/services/PatchNotesApi'
import type { UserType } from '../src/services/UserApi'
import { add, flag, records, type Answers } from './answers'
import { accountsOf } from './people'

interface Version {
  id: number
  number: string
  publishedAtFormatted: string
  /** Each for some kinds of users. */
  notes: (Omit<PatchNote, 'id'> & { readers: UserType[] })[]
  /**
   * User ids. Accounts created after a version was published are not in it, so that version
   * doesn't count as unseen for them.
   */
  unseenBy: Set<number>
}

const everybody: UserType[] = ['school-administrator', 'teacher', 'student', 'elter']
const noFile = { attachment: null, attachmentMime: null }

/** Newest last. Everybody has seen the versions that a school begins with. */
const versions = records((): Version[] => [
  {
    id: 1,
    number: '1.0.0',
    publishedAtFormatted: '01.09.2026',
    notes: [
      {
        ...noFile,
        caption: 'Nachrichten in der App',
        type: 'new_feature',
        text: 'Fahrschüler, Fahrlehrer und Büro schreiben sich jetzt direkt.',
        readers: everybody,
      },
    ],
    unseenBy: new Set(),
  },
  {
    id: 2,
    number: '1.1.0',
    publishedAtFormatted: '01.12.2026',
    notes: [
      {
        ...noFile,
        caption: 'Theoriethemen sortieren',
        type: 'feature_update',
        text: 'Die **Reihenfolge** der Themen bestimmen Sie selbst.',
        readers: ['school-administrator'],
      },
      {
        ...noFile,
        caption: 'Kalender auf dem Telefon',
        type: 'bugfix',
        text: 'Lange Namen verdecken die Uhrzeit nicht mehr.',
        readers: ['school-administrator', 'teacher'],
      },
    ],
    unseenBy: new Set(),
  },
])

/**
 * Notes are numbered before those for other readers are dropped, so a note has the same id for
 * everybody: of version 2 a teacher gets only the second note, with id 2. `reverse` turns the
 * fresh array from `map`, not the stored one, and so gives newest first.
 */
export const patchNotes: Answers = {
  'GET /patch-notes': ({ school, user, query }) =>
    versions(school)
      .filter(({ unseenBy }) => !flag(query.unseen) || unseenBy.has(user.userId))
      .map(({ id, number, publishedAtFormatted, notes }) => ({
        id,
        number,
        publishedAtFormatted,
        patchNotes: notes
          .map(({ readers, ...note }, index) => ({ readers, note: { ...note, id: index + 1 } }))
          .flatMap(({ readers, note }) => (readers.includes(user.type) ? note : [])),
      }))
      .reverse(),
  'POST /patch-notes': ({ school, user, body }) => {
    const seen = body.versionsIds as number[]
    // Ids that match no version, or versions already seen, change nothing.
    for (const { id, unseenBy } of versions(school)) if (seen.includes(id)) unseenBy.delete(user.userId)
  },
}

export const releases: Answers = {
  /** Publishes a version, with one note for staff. */
  'POST /local/versions': ({ school, body }) => {
    // The German medium date has the form of the sample versions, such as 01.12.2026.
    add(versions(school), {
      number: String(body.number),
      publishedAtFormatted: new Date().toLocaleDateString('de', { dateStyle: 'medium' }),
      notes: [
        {
          ...noFile,
          caption: 'Support-Center',
          type: 'new_feature',
          text: 'Fragen an den Support stellen Sie jetzt im Programm.',
          readers: ['school-administrator', 'teacher'],
        },
      ],
      unseenBy: new Set(accountsOf(school).map(({ userId }) => userId)),
    })
  },
}
