/*
 * Tests signing in a browser, from the pad up to the choice of a stored signature. The pad has to
 * hand over a picture of what was drawn, and it waits for its caller where `closeOnSave` is off.
 * The dialog around it must stay open when storing fails. The field has to offer the signatures
 * that suit the user and the document, and tell its form when a choice no longer holds. Service
 * calls are replaced, so no test needs a server.
 */
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { ServiceError } from '@/services/answers'
import { SignaturesApi, type StoredSignature } from '@/services/SignaturesApi'
import { UserApi, type UserRecord } from '@/services/UserApi'
import { useAuthStore } from '@/stores/auth'
import SignatureAutocompleteField from './SignatureAutocompleteField.vue'
import SignatureDialog from './SignatureDialog.vue'
import SignaturePad from './SignaturePad.vue'

/**
 * Takes the last match, as several buttons on the page may have the same name.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true }).last()
const surface = page.getByRole('img', { name: 'Signature' })
const answer = <T>(data: T) => Promise.resolve({ status: 200, data, headers: {} })

/** A line from the left to the right, through the middle. */
async function sign() {
  // The line runs from 50 to 400 pixels across the surface, which leaves both edges blank for
  // `inkOf` to tell apart.
  await userEvent.dragAndDrop(surface, surface, {
    sourcePosition: { x: 50, y: 100 },
    targetPosition: { x: 400, y: 100 },
    steps: 10,
  })
  // Save is enabled only with something drawn, so this waits until the pad has taken the stroke
  // in.
  await expect.element(button('Save')).toBeEnabled()
}

/** Whether something is drawn, from the left to the right. */
async function inkOf(picture: string) {
  // The picture must be decoded before its size is known and it can be drawn on the canvas.
  const image = new Image()
  image.src = picture
  await image.decode()
  const { width, height } = image
  const context = new OffscreenCanvas(width, height).getContext('2d')!
  context.drawImage(image, 0, 0)
  // Reads a column one pixel wide and as high as the picture at 2, 30, 50 and 95 percent of the
  // width. An untouched canvas is all zeros, so a byte other than zero means ink. An opaque
  // background would make all four true.
  return [0.02, 0.3, 0.5, 0.95].map((share) =>
    context.getImageData(Math.round(width * share), 0, 1, height).data.some(Boolean),
  )
}

it('hands a drawn signature over and shows it again, locked', async () => {
  const pad = await render(SignaturePad, { props: { modelValue: true } })
  await expect.element(button('Save')).toBeDisabled()
  await sign()
  // Clearing must lock Save again, and a second stroke must free it.
  await button('Clear').click()
  await expect.element(button('Save')).toBeDisabled()
  await sign()
  await button('Save').click()
  // The first argument of the first `sign` event, which is the picture as an address that an image
  // can load.
  const [[signature]] = pad.emitted('sign') as [[string]]
  expect(await inkOf(signature)).toEqual([false, true, true, false])
  expect(pad.emitted('update:modelValue')).toEqual([[false]])

  // The first pad has to go, or its surface and buttons would be found along with those of the
  // second.
  await pad.unmount()
  await render(SignaturePad, { props: { modelValue: true, signature } })
  await expect.element(page.getByRole('dialog', { name: 'Show signature' })).toBeVisible()
  await expect.element(surface).toHaveAttribute('src', signature)
  await expect.element(button('Save')).not.toBeInTheDocument()
})

it('stays busy with a signature until its caller has stored it', async () => {
  // With `closeOnSave` off the pad asks for `loading` and stays open. The test plays the caller
  // and sets the prop by hand.
  const pad = await render(SignaturePad, { props: { modelValue: true, closeOnSave: false, loading: false } })
  await sign()
  await button('Save').click()
  expect(pad.emitted('update:loading')).toEqual([[true]])
  await pad.rerender({ loading: true })
  for (const name of ['Close', 'Clear', 'Save']) await expect.element(button(name)).toBeDisabled()
  await pad.rerender({ loading: false })
  // The drawing outlived the wait: saving works again without a new stroke, which makes two `sign`
  // events.
  await button('Save').click()
  expect(pad.emitted('sign')).toHaveLength(2)
})

// The last value says whether the drawing survives. A refusal with 422 empties the pad, so Clear
// is disabled; an answer of `false` keeps the stroke, so Save can be tried again.
it.each([
  ['refuses', () => Promise.reject(new ServiceError(422, { message: 'Zu groß.' })), false],
  ['does not answer', () => Promise.resolve<false>(false), true],
])('keeps the dialog when the service %s', async (_, save, keepsDrawing) => {
  vi.spyOn(UserApi, 'getSignature').mockReturnValue(answer(''))
  vi.spyOn(UserApi, 'saveSignature').mockImplementation(save)
  const { emitted } = await render(SignatureDialog, { props: { modelValue: true, changed: () => {} } })
  await sign()
  await button('Save').click()
  if (keepsDrawing) await expect.element(button('Save')).toBeEnabled()
  else await expect.element(button('Clear')).toBeDisabled()
  // In both cases the dialog never asked to be closed.
  expect(emitted('update:modelValue')).toBeUndefined()
})

const school: StoredSignature = {
  id: 1,
  signableName: 'Karin Petersen',
  signatureType: 'represented-by',
}
/**
 * Two ids are at work here: `signableId` is matched with the user who is signed in, `teacherId`
 * with the teachers that the document concerns.
 */
const users: StoredSignature[] = [
  { id: 2, signableName: 'Anna Admin', signableType: 'school-administrator', signableId: 20 },
  { id: 3, signableName: 'Timo Sieben', signableType: 'teacher', signableId: 30, teacherId: 7 },
  { id: 4, signableName: 'Uwe Acht', signableType: 'teacher', signableId: 40, teacherId: 8 },
]

// Each row gives the user's id, the props, the names offered and the id chosen from the start.
// User 20 owns signature 2 and gets it at once. User 99 owns none, so nothing is chosen, but
// teacher 7 or 8 of the document adds signature 3 or 4.
it.each([
  ['an administrator', 20, {}, ['Karin PetersenRepresented by', 'Anna Admin'], 2],
  [
    'an apology letter',
    99,
    { document: 'apology-letter', relatedTeacherId: 7 },
    ['Karin PetersenRepresented by', 'Anna Admin', 'Timo Sieben'],
    undefined,
  ],
  [
    'an evaluation report',
    99,
    { document: 'insights-result', teachersIds: [8] },
    ['Karin PetersenRepresented by', 'Anna Admin', 'Uwe Acht'],
    undefined,
  ],
  ['an instructor', 40, {}, ['Karin PetersenRepresented by', 'Anna Admin', 'Uwe Acht'], 4],
] as const)('offers the signatures for %s', async (_, userId, props, names, chosen) => {
  useAuthStore().authUser = { userId } as UserRecord
  vi.spyOn(SignaturesApi, 'load').mockReturnValue(
    answer({ schoolSignatures: [school], schoolUsersSignatures: users }),
  )
  const field = await render(SignatureAutocompleteField, { props })
  const combobox = page.getByRole('combobox', { name: 'Sign as' })
  await expect.element(combobox).toBeEnabled()
  // An event that was never sent gives undefined, and `&&` passes an undefined `chosen` on as it
  // is.
  expect(field.emitted('change')).toEqual(chosen && [[chosen]])

  combobox.element().focus()
  await userEvent.keyboard('{ArrowDown}')
  const options = page.getByRole('option')
  await expect.poll(() => options.elements().map((option) => option.textContent)).toEqual(names)
  await page.getByRole('option', { name: 'Karin Petersen' }).click()
  expect(field.emitted('change')!.at(-1)).toEqual([1])
})

it('takes a signature back from its form when it is no longer offered, and when it leaves with it', async () => {
  useAuthStore().authUser = { userId: 99 } as UserRecord
  vi.spyOn(SignaturesApi, 'load').mockReturnValue(answer({ schoolUsersSignatures: users }))
  // The listener goes in as a prop, so that its calls can still be read after the field has been
  // unmounted.
  const onChange = vi.fn()
  const props = { document: 'apology-letter' as const, relatedTeacherId: 7, onChange }
  const field = await render(SignatureAutocompleteField, { props })
  const choose = async (name: string) => {
    await page.getByRole('combobox', { name: 'Sign as' }).click()
    await page.getByRole('option', { name }).click()
  }
  await choose('Timo Sieben')
  // Signature 3 belongs to teacher 7, so with teacher 8 it drops out of the offer and the choice
  // is taken back.
  await field.rerender({ relatedTeacherId: 8 })
  await choose('Uwe Acht')
  await field.unmount()
  // In order: 3 is chosen, withdrawn with undefined, 4 is chosen, and unmounting calls once more
  // without an argument.
  expect(onChange.mock.calls).toEqual([[3], [undefined], [4], []])
})
