import type { RouteLocationRaw } from 'vue-router'

/** Where a tapped push message leads, by the name of its action; nothing for an unknown one. */
export function pushAction(name: string, arg = ''): RouteLocationRaw | undefined {
  const action = name.charAt(0).toUpperCase() + name.slice(1)
  switch (action) {
    case 'GoTo':
      return goTo(arg)
    case 'ViewEvent':
      return { name: 'calendar.appointment', params: { id: arg } }
    case 'OpenChat':
      return { name: 'messenger', query: { r: arg } }
    case 'ShowSupportTicket':
      return { name: 'support.ticket.view', params: { ticket: arg } }
    case 'OpenStudentPayments':
      return { name: 'students.student.finances', params: { id: arg } }
    case 'OpenStudentDocuments':
      return { name: 'students.student.documents', params: { id: arg } }
    default:
      console.log(`\`DefaultAction\` Push action performed: ${JSON.stringify(arg)}`)
      return undefined
  }
}

/** A route's name, optionally followed by a query as it would stand in an address. */
function goTo(arg: string) {
  const [name, query = ''] = arg.split('?')
  const pairs = query
    .split('&')
    .filter(Boolean)
    .map((pair) => pair.split('='))
  return { name, query: Object.fromEntries(pairs.map(([key, value]) => [key, value])) }
}
