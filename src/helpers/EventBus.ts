import mitt from 'mitt'

/** What one part of the program tells all others that listen, by name and payload. */
type Events = {
  /** The frame and the page are built anew. */
  'refresh-app': void
  'child-account-linked': void
  /** A sortable table header was clicked; the others drop their order. */
  'sort-applied': { name: string }
}

export const EventBus = mitt<Events>()
