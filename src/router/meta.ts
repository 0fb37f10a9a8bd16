import 'vue-router'
import type { RouteLocation } from 'vue-router'
import type { UserRecord, UserType } from '@/services/UserApi'
import type { useSchoolStore } from '@/stores/school'

/** Who asks for a page, and with which school. */
interface Visitor {
  user: UserRecord
  school: ReturnType<typeof useSchoolStore>
  /** A parent who acts for a child, and has the child's pages. */
  hasChild: boolean
}

declare module 'vue-router' {
  interface RouteMeta {
    /** Key of the page's title, in the tab and the app bar. */
    pageName?: string
    /** `main` is the frame of a signed-in user, anything else the bare page. */
    layout?: 'main' | 'main-if-signed-in'
    /** The page one level up. */
    parent?: string
    /** The page is not made anew for another id in its address: it follows the ids itself. */
    staysForOtherIds?: boolean

    /** Pages that need no session: `guest` ones turn signed-in users away, `open` ones let everybody in. */
    access?: 'guest' | 'open'
    /** The page begins a session of its own: nothing is loaded before it. */
    beginsSession?: boolean
    /** Who may open the page; everyone signed in when left out. */
    hasUserTypes?: UserType[]
    /** A switch of the school or the user that the page needs besides. It holds for the pages inside, too. */
    isOpen?: (visitor: Visitor) => boolean
    /** Where a page that isn't open sends its visitor; to the dashboard when left out. */
    insteadOpens?: (from: RouteLocation) => string
    /** Users are held here until they have accepted, confirmed or changed something. */
    isGate?: boolean
    /** Parents may open it without a child, and while their account is inactive. */
    needsNoChild?: boolean
  }
}
