import {
  computed,
  getCurrentScope,
  hasInjectionContext,
  inject,
  onScopeDispose,
  provide,
  shallowReactive,
  watch,
  type InjectionKey,
  type Ref,
} from 'vue'
import { showConfirm } from '@/helpers/NativeDialogs'
import { t } from '@/locales/I18n'

/** What somebody has typed and not saved, or is sending, and the dialog that it stands in. */
interface Work {
  isChanged?: () => boolean
  isSending?: () => boolean
}

const works = shallowReactive(new Map<Work, symbol | undefined>())
const placeKey: InjectionKey<symbol> = Symbol('place of work')

function addWork(work: Work) {
  works.set(work, hasInjectionContext() ? inject(placeKey, undefined) : undefined)
  if (getCurrentScope()) onScopeDispose(() => works.delete(work))
}

const some = (kind: 'isChanged' | 'isSending', place?: symbol) =>
  [...works].some(([work, at]) => (!place || at === place) && work[kind]?.())

/** A form says whether it holds changes: whatever would throw them away asks first or waits. */
export const useChanges = (isChanged: () => boolean) => addWork({ isChanged })
/** The dialog around stays open meanwhile. */
export const useSending = (isSending: () => boolean) => addWork({ isSending })
export const holdsChanges = () => some('isChanged')

/**
 * Asked before a page or a dialog goes: whether what was typed there may go with it. Whoever says yes is not asked again,
 * neither here nor by the browser.
 */
export async function mayDiscard(place?: symbol): Promise<boolean> {
  if (!some('isChanged', place)) return true
  // The Escape key that leads to the question must be through before it is there, or it answers it too.
  await new Promise((resolve) => setTimeout(resolve))
  const isWanted = await showConfirm({
    title: t('messages.unsaved_changes'),
    text: t('messages.do_you_really_want_to_leave'),
    action: t('btn.leave'),
    isDestructive: true,
  })
  if (isWanted)
    for (const [work, at] of works) if (work.isChanged && (!place || at === place)) works.delete(work)
  return isWanted
}

/** Waits until no form holds changes and nothing is being sent any more. */
export async function whenSaved() {
  const isAtWork = () => holdsChanges() || some('isSending')
  if (!isAtWork()) return
  await new Promise<void>((resolve) => {
    const stop = watch(isAtWork, (isHeld) => {
      if (isHeld) return
      stop()
      resolve()
    })
  })
}

interface OpenDialog {
  /** Nothing else lies above it. */
  isTop: () => boolean
  close: () => unknown
}
const dialogs = new Set<OpenDialog>()

const mayClose = async (place: symbol) => !some('isSending', place) && (await mayDiscard(place))

/** For what closes the dialog around it. */
export function useClosing() {
  const place = inject(placeKey, Symbol('no dialog'))
  return () => mayClose(place)
}

/**
 * What the frames of dialogs share: one stays open while something in it is being sent, asks before it throws away what was
 * typed in it, and the back button closes it, not the page below. Bind it to a `v-dialog` with `:close-on-back="false"`.
 */
export function useDialogFrame(isOpen: Ref<boolean>, frame: () => { globalTop: boolean } | null) {
  const place = Symbol('dialog')
  provide(placeKey, place)
  const close = async () => {
    if (await mayClose(place)) isOpen.value = false
  }
  const shown = computed({
    get: () => isOpen.value,
    set: (value) => (value ? (isOpen.value = true) : void close()),
  })
  const dialog = { isTop: () => Boolean(frame()?.globalTop), close }
  watch(isOpen, (isOpening) => (isOpening ? dialogs.add(dialog) : dialogs.delete(dialog)), {
    immediate: true,
    flush: 'sync',
  })
  onScopeDispose(() => dialogs.delete(dialog))
  return shown
}

/** Menus, pickers and the like, which have no frame here. */
const hasOverlay = () =>
  document.querySelector(':is(.v-dialog, .v-menu, .v-bottom-sheet).v-overlay--active') !== null
const pressEscape = () =>
  (document.activeElement ?? document.body).dispatchEvent(
    new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }),
  )
/** On phones a drawer lies over the page, and a tap beside it shuts it. */
const besideDrawer = () =>
  document.querySelector<HTMLElement>('.v-navigation-drawer--active + .v-navigation-drawer__scrim')

/** The back button closes what lies on top, or leaves the page. Says whether the page may be left. */
export async function goBack(isInHistory = true): Promise<boolean> {
  const beside = besideDrawer()
  const close =
    [...dialogs].find(({ isTop }) => isTop())?.close ??
    (hasOverlay() ? pressEscape : beside ? () => beside.click() : undefined)
  if (!close) return mayDiscard()
  // Closing may change the address, which the router first puts back.
  if (isInHistory) addEventListener('popstate', () => void close(), { once: true })
  else void close()
  return false
}
