/*
 * Runs the support tickets of a school from both sides: administrators open, answer and close
 * them, and supportTeam plays the one who responds. A ticket moves between awaiting_response and
 * awaiting_reply depending on who wrote last, until it is closed. Each change sets the status,
 * then tells the administrators by broadcast. Every ticket needs at least one message, since
 * sorting and display read the last one.
 */
import { format, formatDistanceToNow, parseISO } from 'date-fns'
import { de } from 'date-fns/locale'
import {
  add,
  find,
  flag,
  list,
  notFound,
  only,
  Refusal,
  Reply,
  require,
  samples,
  type Answers,
  type Request,
  type Upload,
} from './answers'
import { day } from './dates'
import { notify } from './notifications'
import type { School } from './school'
import { broadcast } from './websocket'

interface Message {
  /**
   * A 'reply' comes from the school, a 'response' from the support team.
   */
  type: 'response' | 'reply'
  author: string
  createdAt: string
  /** HTML. */
  text: string
  files: Upload[]
}

type Status = 'new' | 'awaiting_response' | 'awaiting_reply' | 'closed'

interface Ticket {
  id: number
  topic: string
  type: string
  status: Status
  messages: Message[]
}

const colors = {
  new: 'blue-darken-2',
  awaiting_response: 'grey-darken-1',
  awaiting_reply: 'orange-darken-3',
  closed: 'green-darken-2',
}
/**
 * The keys are also the answer of GET /tickets/types, so a new entry here offers a new type.
 */
const icons: Record<string, string> = {
  issue: 'mdi-alert-circle-outline',
  suggestion: 'mdi-lightbulb-on-outline',
}

/**
 * Age counts in days back from today, always at 10:15 UTC.
 */
const said = (type: Message['type'], age: number, text: string, files: Upload[] = []): Message => ({
  type,
  author: type === 'reply' ? 'Karin Petersen' : 'Support-Team',
  createdAt: `${day(-age)}T10:15:00.000Z`,
  text,
  files,
})

const steps = Buffer.from('1. Druckvorschau öffnen\n2. Querformat wählen\n').toString('base64')
/**
 * The file lives in its own data URL, and the download route decodes what follows the comma.
 */
const guide = { name: 'Anleitung.txt', type: 'text/plain', url: `data:text/plain;base64,${steps}` }

const tickets = samples((): Ticket[] => [
  {
    id: 1,
    topic: 'Kalender druckt leere Seiten',
    type: 'issue',
    status: 'awaiting_reply',
    messages: [
      said('reply', 3, 'Beim Drucken der Woche kommt nach jeder Seite eine leere.'),
      said(
        'response',
        2,
        '<p>Guten Tag,</p><p>hilft das <b>Querformat</b>? Die Schritte stehen im Anhang.</p>',
        [guide],
      ),
    ],
  },
  {
    id: 2,
    topic: 'Theoriethemen frei sortieren',
    type: 'suggestion',
    status: 'closed',
    messages: [
      said('reply', 40, 'Können wir die Reihenfolge der Themen selbst bestimmen?'),
      said('response', 38, '<p>Das geht seit der letzten Version.</p>'),
    ],
  },
])

/** The last one that somebody has written in comes first. */
const newestFirst = (school: School) =>
  tickets(school).toSorted((one, other) =>
    other.messages.at(-1)!.createdAt.localeCompare(one.messages.at(-1)!.createdAt),
  )

const ago = (time: string) => formatDistanceToNow(parseISO(time), { addSuffix: true, locale: de })

function shown({ origin }: Pick<Request, 'origin'>, { messages, ...ticket }: Ticket) {
  // Ids count from 1, but the URL uses positions from 0: the first file of message 2 is found
  // under messages/1/files/0. The download route reads them the same way.
  const records = messages.map(({ createdAt, files, ...message }, index) => ({
    ...message,
    id: index + 1,
    createdDiffForHumans: ago(createdAt),
    created: format(parseISO(createdAt), 'dd.MM.yyyy HH:mm'),
    attachments: files.map(({ name }, file) => ({
      id: file + 1,
      name,
      url: `${origin}/local/tickets/${ticket.id}/messages/${index}/files/${file}`,
    })),
  }))
  // The stored files and raw times are replaced by attachments and formatted dates, and the type
  // picks the icon; a type without one gets undefined.
  return {
    ...ticket,
    color: colors[ticket.status],
    icon: icons[ticket.type],
    updated: ago(messages.at(-1)!.createdAt),
    latestMessage: records.at(-1),
    acceptsReply: ticket.status !== 'closed',
    messages: records,
  }
}

/** Tells all administrators, but not the window that has caused it. */
function tell(request: Pick<Request, 'school'> & Partial<Request>, { id, status }: Ticket) {
  for (const { userId } of request.school.administrators)
    broadcast(request, `user.${userId}`, 'TicketStatusChangedEvent', { ticket: { id, status } })
}

/** What the school writes is plain text. */
const asHtml = (text: unknown) =>
  String(text)
    .replace(/[&<>]/g, (sign) => `&#${sign.charCodeAt(0)};`)
    .replace(/\n/g, '<br>')

/**
 * The text is escaped before it is stored, because messages are HTML: a<b becomes a&#60;b, and a
 * line break becomes a <br>.
 */
const written = ({ user, body }: Request): Message => ({
  type: 'reply',
  author: user.fullName,
  createdAt: new Date().toISOString(),
  text: asHtml(body.text),
  files: list((one) => one as Upload | null)(body.attachments).filter((one) => one !== null),
})

function change(request: Request, ticket: Ticket, status: Status) {
  // Set before tell, which sends the status it finds on the ticket.
  ticket.status = status
  tell(request, ticket)
  return shown(request, ticket)
}

function openTicket({ school, params }: Request) {
  const ticket = find(tickets(school), params.id)
  // Replying and closing both pass through here, so a closed ticket takes neither.
  if (ticket.status === 'closed') throw new Refusal(422, 'Dieses Ticket ist geschlossen.')
  return ticket
}

export const support = only(['school-administrator'], {
  'GET /tickets': (request) => newestFirst(request.school).map((ticket) => shown(request, ticket)),
  'GET /tickets/types': () => Object.keys(icons),
  'GET /tickets/:id': (request) => shown(request, find(tickets(request.school), request.params.id)),
  'POST /tickets': (request) => {
    const { school, body } = request
    require(body, 'type', 'topic', 'text')
    const [topic, type] = [String(body.topic), String(body.type)]
    const ticket = add(tickets(school), { topic, type, status: 'new', messages: [written(request)] })
    // The status is 'new' already; this call is for the broadcast and the shown form.
    return change(request, ticket, 'new')
  },
  'POST /tickets/:id/reply': (request) => {
    require(request.body, 'text')
    // Checked before the push, so a refused reply leaves no message behind.
    const ticket = openTicket(request)
    ticket.messages.push(written(request))
    // A reply can close the ticket in the same step; otherwise it now waits for the support team.
    return change(request, ticket, flag(request.body.close) ? 'closed' : 'awaiting_response')
  },
  'PATCH /tickets/:id/close': (request) => change(request, openTicket(request), 'closed'),
})

/** The other side of the tickets: the support team answers when a test, or whoever tries the program, says so. */
export const supportTeam: Answers = {
  'POST /local/tickets/:id/response': ({ school, params, body }) => {
    // Uses find and not openTicket, so a response also reaches a closed ticket and opens it for
    // replies again.
    const ticket = find(tickets(school), params.id)
    const text = String(body.text)
    // The present time replaces the fixed 10:15 from said; otherwise the order by last message
    // would be wrong.
    ticket.messages.push({ ...said('response', 0, text, [guide]), createdAt: new Date().toISOString() })
    ticket.status = 'awaiting_reply'
    tell({ school }, ticket)
    for (const { userId } of school.administrators)
      notify({ school }, userId, 'SupportTicketResponseNotification', {
        id: ticket.id,
        lastMessage: { text },
      })
  },
  'GET /local/tickets/:id/messages/:message/files/:file': ({ school, params }) => {
    const { messages } = find(tickets(school), params.id)
    // A position that doesn't exist, for the message or the file, ends in notFound.
    const file = messages[Number(params.message)]?.files[Number(params.file)] ?? notFound()
    // The name is percent-encoded as UTF-8, so umlauts and blanks survive in the header.
    return new Reply(Buffer.from(file.url.split(',')[1]!, 'base64'), {
      'content-type': file.type,
      'content-disposition': `attachment; filename*=UTF-8''${encodeURIComponent(file.name)}`,
    })
  },
}
