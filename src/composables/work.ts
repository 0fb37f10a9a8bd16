import {
  getCurrentScope,
  hasInjectionContext,
  inject,
  onScopeDispose,
  provide,
  shallowReactive,
  type InjectionKey,
} from 'vue'

/** What somebody has typed and not saved, or is sending, and the dialog that it stands in. */
interface Work {
  isChanged?: () => boolean
  isSending?: () => boolean
}

const works = shallowReactive(new Map<Work, symbol>())
const placeKey: InjectionKey<symbol> = Symbol('place of work')
const page = Symbol('page')

function addWork(work: Work) {
  works.set(work, hasInjectionContext() ? inject(placeKey, page) : page)
  if (getCurrentScope()) onScopeDispose(() => works.delete(work))
}

const some = (kind: keyof Work, place?: symbol) =>
  [...works].some(([work, at]) => (!place || at === place) && work[kind]?.())

/** A form says whether it holds changes: who ends the session, reloads the program or goes back asks first or waits. */
export const useChanges = (isChanged: () => boolean) => addWork({ isChanged })
/** The dialog around stays open meanwhile. */
export const useSending = (isSending: () => boolean) => addWork({ isSending })
export const holdsChanges = () => some('isChanged')

interface OpenDialog {
  place: symbol
  close: () => unknown
}
const dialogs: OpenDialog[] = []

/** What is done inside a dialog, for its frame. */
export function useWorkplace() {
  const place = Symbol('dialog')
  provide(placeKey, place)
  return {
    isSending: () => some('isSending', place),
    /** Puts the dialog above those that are open; the back button closes it before anything else. Gives back the end of it. */
    open(close: () => unknown) {
      const dialog = { place, close }
      dialogs.push(dialog)
      return () => void (dialogs.includes(dialog) && dialogs.splice(dialogs.indexOf(dialog), 1))
    },
  }
}

/**
 * The back button closes the dialog on top, or leaves the page, and asks before it throws away what was typed. Says whether
 * the page may be left.
 */
export async function goBack(mayDiscard: () => Promise<boolean>): Promise<boolean> {
  const dialog = dialogs.at(-1)
  const place = dialog?.place ?? page
  if (some('isSending', place) && dialog) return false
  if (some('isChanged', place) && !(await mayDiscard())) return false
  // Closing may change the address, which the router first puts back.
  if (dialog) addEventListener('popstate', () => dialog.close(), { once: true })
  return !dialog
}
