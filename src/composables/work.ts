import {
  computed,
  getCurrentScope,
  hasInjectionContext,
  inject,
  onScopeDispose,
  provide,
  shallowReactive,
  watch,
  type EffectScope,
  type InjectionKey,
  type Ref,
} from 'vue'
import { showConfirm } from '@/helpers/NativeDialogs'
import { t } from '@/locales/I18n'

/** What somebody has typed and not saved, what is being sent, and what the program has yet to choose. */
interface Work {
  isChanged?: () => boolean
  isSending?: () => boolean
  isChoosing?: () => boolean
  /** It outlives its page. */
  isDraft?: boolean
}

/** What goes, with all that stands in it: a dialog, or a part of the page, by its scope. */
type Extent = EffectScope | 'page' | 'session'

const works = shallowReactive(new Map<Work, EffectScope | undefined>())
const placeKey: InjectionKey<EffectScope> = Symbol('place of work')

function addWork(work: Work) {
  const part = getCurrentScope()
  works.set(work, (hasInjectionContext() && inject(placeKey, undefined)) || part)
  if (part) onScopeDispose(() => works.delete(work))
}

const worksIn = (extent: Extent) =>
  [...works].filter(([{ isDraft }, place]) =>
    extent === 'page' ? !isDraft : extent === 'session' || extent === place,
  )
const some = (kind: 'isChanged' | 'isSending' | 'isChoosing', extent: Extent) =>
  worksIn(extent).some(([work]) => work[kind]?.())
const isBeingSaved = (extent: Extent) =>
  worksIn(extent).some(([work, place]) => place && work.isChanged?.() && some('isSending', place))

/** A form says whether it holds changes: whatever would throw them away asks first or waits. */
export const useChanges = (isChanged: () => boolean) => addWork({ isChanged })
/** The same for what is kept until the session ends. */
export const useDrafts = (isChanged: () => boolean) => addWork({ isChanged, isDraft: true })
/** The dialog around stays open meanwhile, and so does the page while its changes are being saved. */
export const useSending = (isSending: () => boolean) => addWork({ isSending })
/** The form around is not sent before the program has chosen something by itself. */
export const useChoosing = (isChoosing: () => boolean) => addWork({ isChoosing })
export const holdsChanges = () => some('isChanged', 'session')

/** Milliseconds that somebody who wants to go waits for an answer. Then the question decides. */
const patience = 5_000

async function until(isSo: () => boolean, limit?: number) {
  if (isSo()) return
  await new Promise<void>((resolve) => {
    const stop = watch(isSo, end)
    const late = limit && setTimeout(end, limit)
    function end() {
      stop()
      clearTimeout(late)
      resolve()
    }
  })
}

/** The latest wish to leave, from when it waits for what is being saved until it is granted or not. */
let leaving: symbol | undefined
export const isLeaving = () => leaving !== undefined

/**
 * Asked before something goes: whether what was typed there may go with it. Whoever says yes is not asked again, neither here
 * nor by the browser.
 */
export async function mayDiscard(extent: Extent): Promise<boolean> {
  if (!isBeingSaved(extent)) return mayLose(extent)
  const wish = (leaving = Symbol('way out'))
  await until(() => !isBeingSaved(extent), patience)
  if (leaving !== wish) return false
  // A late answer leads nobody elsewhere under the question.
  const isFree = await mayLose(extent)
  if (leaving === wish) leaving = undefined
  return isFree
}

async function mayLose(extent: Extent): Promise<boolean> {
  if (!some('isChanged', extent)) return true
  // The Escape key that leads to the question must be through before it is there, or it answers it too.
  await new Promise((resolve) => setTimeout(resolve))
  const isWanted = await showConfirm({
    title: t('messages.unsaved_changes'),
    text: t('messages.do_you_really_want_to_leave'),
    action: t('btn.leave'),
    isDestructive: true,
    isSettled: () => !some('isChanged', extent),
  })
  if (isWanted) for (const [work] of worksIn(extent)) if (work.isChanged?.()) works.delete(work)
  return isWanted
}

/** Waits until no form holds changes and nothing is being sent any more. */
export const whenSaved = (extent: Extent) =>
  until(() => !some('isChanged', extent) && !some('isSending', extent))

interface OpenDialog {
  /** Nothing else lies above it. */
  isTop: () => boolean
  close: () => unknown
}
const dialogs = new Set<OpenDialog>()

let closing: symbol | undefined

async function mayClose(place: EffectScope): Promise<boolean> {
  const isSending = () => some('isSending', place)
  if (isSending()) {
    const wish = (closing = Symbol('close'))
    await until(() => !isSending(), patience)
    // What was saved closes by itself, and what was refused is told where it stands.
    if (closing !== wish || !isSending()) return false
  }
  return mayLose(place)
}

/** For what closes the dialog around it, or sends what stands there. */
export function useDialogAround() {
  const place = inject(placeKey, getCurrentScope()!)
  return { mayClose: () => mayClose(place), isChoosing: computed(() => some('isChoosing', place)) }
}

/**
 * What the frames of dialogs share: one stays open while something in it is being sent, asks before it throws away what was
 * typed in it, and the back button closes it, not the page below. Bind it to a `v-dialog` with `:close-on-back="false"`.
 */
export function useDialogFrame(isOpen: Ref<boolean>, frame: () => { globalTop: boolean } | null) {
  // What the frame sends itself has the same place.
  const place = getCurrentScope()!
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

const positionInHistory = () => (history.state as { position: number }).position

/** The back button closes what lies on top, or leaves the page. Says whether the page may be left. */
export async function goBack(isInHistory = true): Promise<boolean> {
  const beside = besideDrawer()
  const goal = positionInHistory()
  const leave = async () => {
    const start = positionInHistory()
    if ((await mayDiscard('page')) && positionInHistory() === start) history.go(goal - start)
  }
  const close =
    [...dialogs].find(({ isTop }) => isTop())?.close ??
    (hasOverlay() ? pressEscape : beside ? () => beside.click() : undefined) ??
    (isInHistory && some('isChanged', 'page') ? leave : undefined)
  if (!close) return mayDiscard('page')
  // Closing may change the address, and leaving may take a while: the router first puts the address back.
  if (isInHistory) addEventListener('popstate', () => void close(), { once: true })
  else void close()
  return false
}
