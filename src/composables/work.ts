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
  /** Links ask too before they leave it, not only the back button. */
  isGuarded?: boolean
  isSending?: () => boolean
}

const works = shallowReactive(new Map<Work, symbol>())
const placeKey: InjectionKey<symbol> = Symbol('place of work')
const page = Symbol('page')

function addWork(work: Work) {
  works.set(work, hasInjectionContext() ? inject(placeKey, page) : page)
  if (getCurrentScope()) onScopeDispose(() => works.delete(work))
}

const some = (kind: 'isChanged' | 'isSending', place?: symbol) =>
  [...works].some(([work, at]) => (!place || at === place) && work[kind]?.())

const guardKey: InjectionKey<boolean> = Symbol('guarded pages')
/** All forms below are guarded, see `useGuardedChanges`. */
export const guardChanges = () => provide(guardKey, true)

/** A form says whether it holds changes: who ends the session, reloads the program or goes back asks first or waits. */
export function useChanges(isChanged: () => boolean) {
  if (hasInjectionContext() && inject(guardKey, false)) useGuardedChanges(isChanged)
  else addWork({ isChanged })
}
/** The same for a page of many fields: links, and the browser when it closes the window, ask as well. */
export function useGuardedChanges(isChanged: () => boolean) {
  addWork({ isChanged, isGuarded: true })
  const ask = (event: Event) => isChanged() && event.preventDefault()
  addEventListener('beforeunload', ask)
  onScopeDispose(() => removeEventListener('beforeunload', ask))
}
/** The dialog around stays open meanwhile. */
export const useSending = (isSending: () => boolean) => addWork({ isSending })
export const holdsChanges = () => some('isChanged')

/** Waits until no form holds changes any more. */
export async function whenSaved() {
  if (!holdsChanges()) return
  await new Promise<void>((resolve) => {
    const stop = watch(holdsChanges, (isHeld) => {
      if (isHeld) return
      stop()
      resolve()
    })
  })
}

interface OpenDialog {
  place: symbol
  /** Nothing else lies above it. */
  isTop: () => boolean
  close: () => unknown
}
const dialogs = new Set<OpenDialog>()

/**
 * What the frames of dialogs share: one stays open while something in it is being sent, and the back button closes it, not the
 * page below. Bind it to a `v-dialog` with `:close-on-back="false"`.
 */
export function useDialogFrame(isOpen: Ref<boolean>, frame: () => { globalTop: boolean } | null) {
  const place = Symbol('dialog')
  provide(placeKey, place)
  const shown = computed({
    get: () => isOpen.value,
    set: (value) => (isOpen.value = value || some('isSending', place)),
  })
  const dialog = { place, isTop: () => Boolean(frame()?.globalTop), close: () => (shown.value = false) }
  watch(isOpen, (isOpening) => (isOpening ? dialogs.add(dialog) : dialogs.delete(dialog)), {
    immediate: true,
    flush: 'sync',
  })
  onScopeDispose(() => dialogs.delete(dialog))
  return shown
}

/** Asked before what was typed is thrown away. */
export const mayDiscard = () =>
  showConfirm({
    title: t('messages.unsaved_changes'),
    text: t('messages.do_you_really_want_to_leave'),
    action: t('btn.leave'),
    isDestructive: true,
  })

/** Whether a link may leave the page. */
export async function followLink(): Promise<boolean> {
  const isHeld = [...works.keys()].some(({ isGuarded, isChanged }) => isGuarded && isChanged?.())
  return !isHeld || mayDiscard()
}

/** Menus, pickers and the like, which have no frame here. */
const hasOverlay = () =>
  document.querySelector(':is(.v-dialog, .v-menu, .v-bottom-sheet).v-overlay--active') !== null
const pressEscape = () =>
  (document.activeElement ?? document.body).dispatchEvent(
    new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }),
  )

/**
 * The back button closes what lies on top, or leaves the page, and asks before it throws away what was typed. Says whether
 * the page may be left.
 */
export async function goBack(): Promise<boolean> {
  const dialog = [...dialogs].find(({ isTop }) => isTop())
  const isCovered = !dialog && hasOverlay()
  if (!isCovered && some('isChanged', dialog?.place ?? page) && !(await mayDiscard())) return false
  const close = isCovered ? pressEscape : dialog?.close
  // Closing may change the address, which the router first puts back.
  if (close) addEventListener('popstate', close, { once: true })
  return !close
}
