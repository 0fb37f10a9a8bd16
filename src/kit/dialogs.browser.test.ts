import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { defineComponent, h, ref, withDirectives } from 'vue'
import { VBtn, VDialog, VList, VListItem, VTextField } from 'vuetify/components'
import { useChanges, useSending } from '@/composables/work'
import { askIn } from '@/helpers/NativeDialogs'
import { t } from '@/locales/I18n'
import DialogFoot from './DialogFoot.vue'
import DialogForm from './DialogForm.vue'
import ExpandablePanel from './ExpandablePanel.vue'
import ReusableDialog from './ReusableDialog.vue'
import ShowsAs from './ShowsAs.vue'
import { vFirst } from './vFirst'

const dialog = page.getByRole('dialog')
const button = (name: string) => page.getByRole('button', { name, exact: true })

it.each([
  ['at once without work', undefined, false],
  ['after the work', () => Promise.resolve(true), false],
  ['not when a submission has no answer', () => Promise.resolve(false), true],
  ['not when the work fails', () => Promise.reject(new Error('refused')), true],
])('closes a dialog %s', async (_, work, staysOpen) => {
  await render(ReusableDialog, {
    slots: {
      trigger: ({ open }) => h(VBtn, { onClick: open }, () => 'Öffnen'),
      title: () => 'Adresse',
      'actions-end': ({ close }) =>
        h(VBtn, { onClick: () => void close(work).catch(() => undefined) }, () => 'Speichern'),
    },
  })
  await button('Öffnen').click()
  await expect.element(page.getByRole('dialog', { name: 'Adresse' })).toBeVisible()
  await button('Speichern').click()
  if (staysOpen) {
    await expect.element(dialog).toBeVisible()
    await button(t('close')).first().click()
  }
  await expect.element(dialog).not.toBeInTheDocument()
})

it('covers a small screen where it is asked to, and closes by key when a click outside does not', async () => {
  await page.viewport(1200, 800)
  const { rerender } = await render(ReusableDialog, {
    props: { modelValue: true, fullScreenOnMobile: true, closeOnClickOutside: false, persistent: false },
    slots: { title: () => 'Adresse' },
  })
  const card = () => document.querySelector('[role=dialog] .v-card')!.getBoundingClientRect()
  await expect.poll(() => [card().width, card().height]).toEqual([1200, 800])
  await page.viewport(1280, 800)
  await expect.poll(() => card().width).toBe(750)

  await page.elementLocator(document.body).click({ position: { x: 5, y: 5 } })
  await expect.element(dialog).toBeVisible()
  await rerender({ persistent: true, closeOnClickOutside: true })
  await userEvent.keyboard('{Escape}')
  await expect.element(dialog).toBeVisible()
  await rerender({ persistent: false, closeOnClickOutside: false })
  await userEvent.keyboard('{Escape}')
  await expect.element(dialog).not.toBeInTheDocument()
})

const outside = () => page.elementLocator(document.body).click({ position: { x: 5, y: 5 } })
const key = () => userEvent.keyboard('{Escape}')

it.each([
  ['the Escape key', key],
  ['a click outside', outside],
  ['its cross', () => button(t('close')).click()],
  ['its button', () => button('Zurück').click()],
])('asks once before %s throws typing away, and waits for what is being sent', async (_, leave) => {
  const isSending = ref(true)
  const ask = vi.fn(async () => false)
  askIn(ask)
  const Form = defineComponent(
    (_, { emit }) => {
      useChanges(() => true)
      useSending(() => isSending.value)
      return () => h(DialogFoot, { closing: 'Zurück', onClose: () => emit('close') })
    },
    { emits: ['close'] },
  )
  const isOpen = ref(true)
  await render(() =>
    h(
      ReusableDialog,
      { modelValue: isOpen.value, 'onUpdate:modelValue': (value) => (isOpen.value = value) },
      { title: () => 'Adresse', default: () => h(Form, { onClose: () => (isOpen.value = false) }) },
    ),
  )
  await leave()
  expect(ask).not.toHaveBeenCalled()
  isSending.value = false
  await leave()
  await vi.waitFor(() => expect(ask).toHaveBeenCalledOnce())
  await expect.element(dialog).toBeVisible()
  ask.mockResolvedValue(true)
  await leave()
  await expect.element(dialog).not.toBeInTheDocument()
  expect(ask).toHaveBeenCalledTimes(2)
})

it.each([
  ['itself, when its work is done', false, 'Ada löschen'],
  ['its neighbour, when the work takes it away', true, 'Grace löschen'],
])('gives the keyboard back from a question to the button that asked: %s', async (_, removes, expected) => {
  const names = ref(['Ada', 'Grace'])
  const [isBusy, isAsking] = [ref(false), ref(false)]
  function ask() {
    isBusy.value = isAsking.value = true
  }
  async function answer() {
    isAsking.value = false
    await new Promise((resolve) => setTimeout(resolve, 400))
    if (removes) names.value = ['Grace']
    isBusy.value = false
  }
  await render(() => [
    h(VBtn, () => 'Neu'),
    h(
      'ul',
      names.value.map((name) =>
        h(
          'li',
          { key: name },
          h(VBtn, { disabled: isBusy.value, onClick: ask }, () => `${name} löschen`),
        ),
      ),
    ),
    isAsking.value &&
      h(
        ReusableDialog,
        { modelValue: true },
        { title: () => 'Löschen?', default: () => h(VBtn, { onClick: answer }, () => 'Ja') },
      ),
  ])
  await button('Ada löschen').click()
  await button('Ja').click()
  await expect.element(button(expected)).toHaveFocus()
})

it('keeps Tab in a dialog that ends with a list, and gives the focus back to what opened it', async () => {
  const isOpen = ref(false)
  const choose = () => (isOpen.value = false)
  await render(() =>
    h('div', { id: 'app' }, [
      h(VBtn, { onClick: () => (isOpen.value = true) }, () => 'Neu'),
      h(VBtn, () => 'Filter'),
      h(VDialog, { modelValue: isOpen.value }, () =>
        h(VList, () => ['Praxis', 'Theorie'].map((title) => h(VListItem, { title, onClick: choose }))),
      ),
    ]),
  )
  await button('Neu').click()
  await expect.element(dialog).toBeVisible()
  for (let times = 0; times < 3; times++) {
    await userEvent.keyboard('{Tab}')
    expect(dialog.element().contains(document.activeElement)).toBe(true)
  }
  await page.getByText('Theorie').click()
  await expect.element(button('Neu')).toHaveFocus()
})

it('lets one type in the first field at once, and after a refusal where one was', async () => {
  const isBusy = ref(false)
  const fields = () => [
    h(VTextField, { label: 'Ort' }),
    withDirectives(h(VTextField, { label: 'Name' }), [[vFirst]]),
  ]
  await render(ReusableDialog, {
    props: { modelValue: true },
    slots: {
      default: () => h(DialogForm, { busy: isBusy.value, onSubmit: () => (isBusy.value = true) }, fields),
    },
  })
  await expect.element(page.getByLabelText('Name')).toHaveFocus()
  await userEvent.keyboard('Ada{Enter}')
  await expect.element(page.getByLabelText('Name')).not.toHaveFocus()
  isBusy.value = false
  await expect.element(page.getByLabelText('Name')).toHaveFocus()
})

it('leaves the focus to whoever is in another field when the first one comes', async () => {
  const isLoaded = ref(false)
  await render(ReusableDialog, {
    props: { modelValue: true },
    slots: {
      default: () => [
        h(VTextField, { label: 'Ort' }),
        isLoaded.value && withDirectives(h(VTextField, { label: 'Name' }), [[vFirst]]),
      ],
    },
  })
  await page.getByLabelText('Ort').click()
  isLoaded.value = true
  await expect.element(page.getByLabelText('Name')).toBeVisible()
  await userEvent.keyboard('Kiel')
  await expect.element(page.getByLabelText('Ort')).toHaveValue('Kiel')
})

it('leaves the keyboard to a button that waits for its work', async () => {
  const isBusy = ref(false)
  const work = () => (isBusy.value = true)
  await render(() =>
    h(
      'fieldset',
      { disabled: isBusy.value },
      h(VBtn, { onClick: work }, () => 'Weiter'),
    ),
  )
  button('Weiter').element().focus()
  await userEvent.keyboard('{Enter}')
  await expect.element(button('Weiter')).not.toHaveFocus()
  isBusy.value = false
  await expect.element(button('Weiter')).toHaveFocus()
})

it('remembers a folded panel, which the controls in its title leave alone', async () => {
  const add = vi.fn()
  const panel = {
    props: { panelName: 'studentFinancesPanel' },
    slots: {
      title: () => 'Finanzen',
      end: () => h(VBtn, { onClick: add }, () => 'Neu'),
      default: () => 'Guthaben',
    },
  }
  // The row folds it also where all lies in something with a role.
  const { unmount } = await render(() =>
    h('div', { role: 'dialog' }, h(ExpandablePanel, panel.props, panel.slots)),
  )
  const body = page.getByText('Guthaben')
  await button('Neu').click()
  expect(add).toHaveBeenCalledOnce()
  await expect.element(body).toBeVisible()

  await page.getByText('Finanzen').click()
  await expect.element(body).not.toBeVisible()
  await unmount()
  await render(ExpandablePanel, panel)
  await expect.element(body).not.toBeVisible()
  await expect.element(button('Finanzen')).toHaveAttribute('aria-expanded', 'false')
  await button('Finanzen').click()
  await expect.element(body).toBeVisible()
})

it('stays open when a turned phone makes a dialog of a menu', async () => {
  const { rerender, emitted } = await render(ShowsAs, {
    props: { type: 'menu', options: { left: true, minWidth: 400, nudgeBottom: 10 } },
    slots: {
      activator: ({ props }) => h(VBtn, props, () => 'Filter'),
      default: ({ close }) => h(VBtn, { onClick: close }, () => 'Fertig'),
    },
  })
  const { bottom } = button('Filter').element().getBoundingClientRect()
  await button('Filter').click()
  await expect.element(button('Fertig')).toBeVisible()
  await expect
    .poll(() => {
      const { width, top } = document.querySelector('.v-menu > .v-overlay__content')!.getBoundingClientRect()
      return [width, top]
    })
    .toEqual([400, bottom + 10])
  await rerender({ type: 'dialog' })
  await expect.element(dialog.getByRole('button', { name: 'Fertig' })).toBeVisible()
  await button('Fertig').click()
  await expect.element(dialog).not.toBeInTheDocument()
  expect([emitted('open')?.length, emitted('close')?.length]).toEqual([1, 1])
})
