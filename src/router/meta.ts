import 'vue-router'
import type { UserType } from '@/services/UserApi'

declare module 'vue-router' {
  interface RouteMeta {
    /** Key of the page's title, in the tab and the app bar. */
    pageName?: string
    /** Who may open the page; everyone signed in when left out. */
    hasUserTypes?: UserType[]
    /** `main` is the frame of a signed-in user, anything else the bare page. */
    layout?: 'main'
    /** The page one level up. */
    parent?: string
    /** Pages that need no session: `guest` ones turn signed-in users away, `open` ones let everybody in. */
    access?: 'guest' | 'open'
    /** The page is not made anew for another id in its address: it follows the ids itself. */
    staysForOtherIds?: boolean
  }
}
