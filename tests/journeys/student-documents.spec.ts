import type { Page } from '@playwright/test'
import { as } from './appointmentDialog'
import {
  answer,
  beSignedIn,
  button,
  de,
  dialog,
  drawSignature,
  expect,
  follow,
  isPhone,
  openDrawer,
  pick,
  signIn,
  test,
} from './support'

const pdf = { name: 'kurs.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') }
const contract = { licenses: [{ id: 1, basicAmountFull: 450 }], priceCategoryId: 1, signatureId: null }

const entry = (page: Page, name: string) => page.getByRole('button', { name }).locator('visible=true')
const group = (page: Page, key: string) => page.getByRole('group', { name: de(key) })

/** The papers that can be made for a student: beside the page, or on a phone behind the student's menu. */
async function openPapers(page: Page, studentId: number) {
  await page.goto(`/students/${studentId}`)
  if (isPhone(page)) await button(page, 'label.actions').click()
  else await button(page, 'label.documents').click()
}

/** Whoever signs must have read. Gives the button that sends the signature. */
async function readAndSign(page: Page) {
  const document = group(page, 'label.requires_signature').getByRole('button', { name: 'Ausbildungsvertrag' })
  const signature = document.and(page.getByLabel(new RegExp(`^${de('label.sign')}`))).first()
  await signature.click()
  await expect(page.getByText(de('label.you_need_to_read_the_document_first')).last()).toBeVisible()
  const download = page.waitForEvent('download')
  await document.first().click()
  expect((await download).suggestedFilename()).toMatch(/^Ausbildungsvertrag .+\.pdf$/)
  await signature.click()
  const pad = dialog(page, 'label.sign')
  await drawSignature(pad)
  return pad.getByRole('button', { name: de('btn.save') })
}

test('a contract for two licences is refused once, and then stands first among the contracts', async ({
  page,
  school,
}) => {
  await beSignedIn(page, 'admin')
  await openPapers(page, 5)
  await entry(page, de('label.education_contract')).click()
  const stored = dialog(page, 'label.documents')
  await stored.getByRole('button', { name: de('btn.add') }).click()

  const form = dialog(page, 'label.education_contract')
  const create = form.getByRole('button', { name: de('btn.create') })
  await expect(create).toBeDisabled()
  for (const name of ['B', 'A']) await pick(form.getByLabel(de('form.for_license')), name)
  await page.keyboard.press('Escape')
  const cost = (key: string, license: string) =>
    form.getByRole('group', { name: de(key) }).getByLabel(license, { exact: true })
  await expect(cost('one_time_product.basic_amount_full', 'B')).toHaveValue('450,00')
  await expect(cost('one_time_product.basic_amount_partial', 'A')).toHaveValue('190,50')
  await cost('one_time_product.basic_amount_partial', 'A').fill('450,5')
  for (const key of ['one_time_product.basic_amount_full', 'label.missed']) await cost(key, 'B').fill('')

  const path = '/students/5/documents/contract'
  await school.fail({ path, status: 422, body: { message: 'Die Preisliste ist gesperrt.' } })
  await create.click()
  await expect(page.getByText('Die Preisliste ist gesperrt.')).toBeVisible()
  await expect(cost('one_time_product.basic_amount_partial', 'A')).toHaveValue('450,50')
  await create.click()
  await expect(form).toHaveCount(0)
  const [, accepted] = await school.requests(`POST ${path}`)
  expect(accepted?.body.licenses).toEqual([
    { id: 1, basicAmountFull: 0, basicAmountPartial: 0, learningMaterialAmount: 79.9, missed: null },
    { id: 4, basicAmountFull: 0, basicAmountPartial: 450.5, learningMaterialAmount: 79.9, missed: 65 },
  ])
  const today = new Date().toLocaleDateString('de-DE', { day: '2-digit', month: '2-digit', year: 'numeric' })
  await expect(stored.getByRole('listitem')).toHaveCount(2)
  await expect(stored.getByRole('listitem').first()).toContainText(today)
})

test('a new contract appears on the page that the student has open, and is signed once it was read', async ({
  page,
  school,
}) => {
  await school.start({ users: { student: { unsignedDocumentsCount: 0 } } })
  await signIn(page, 'student', '/documents')
  await expect(group(page, 'label.your_documents')).toBeVisible()
  await expect(group(page, 'label.requires_signature')).toHaveCount(0)

  const admin = as(page.request, 'admin')
  await admin('POST', '/students/1/documents/contract', contract)
  await expect(group(page, 'label.requires_signature')).toContainText('Ausbildungsvertrag')
  const badge = page.getByRole('link', { name: de('route.studentDocuments') }).locator('.v-badge__badge')
  if (!isPhone(page)) await expect(badge).toHaveText('1')

  const save = await readAndSign(page)
  const refusal = { status: 422, body: { message: 'Der Vertrag wird gerade geändert.' } }
  await school.fail({ method: 'POST', path: '/students/1/documents/*', ...refusal })
  await save.click()
  await expect(page.getByText(refusal.body.message)).toBeVisible()
  await save.click()
  await expect(group(page, 'label.requires_signature')).toHaveCount(0)
  await expect(group(page, 'label.your_documents').getByText('Ausbildungsvertrag')).toHaveCount(2)
  await openDrawer(page)
  await expect(badge).toBeHidden()
})

test('a parent signs one contract after the other for a child under age', async ({ page }) => {
  const admin = as(page.request, 'admin')
  await admin('POST', '/students/2/documents/contract', contract)
  await admin('POST', '/students/2/documents/contract', contract)
  await signIn(page, 'parent')
  await page.getByText('Anna Schäfer').click()
  await page.waitForURL('/dashboard')
  await page.goto('/documents')
  const waiting = group(page, 'label.requires_signature').getByText('Ausbildungsvertrag')
  await expect(waiting).toHaveCount(2)
  await expect(button(page, 'btn.new_document')).toHaveCount(0)
  await (await readAndSign(page)).click()
  await expect(waiting).toHaveCount(1)
  await (await readAndSign(page)).click()
  await expect(waiting).toHaveCount(0)
})

test('a student hands in the last required document, which the staff see', async ({ page, school, join }) => {
  const admin = await join('admin', '/students/1/documents')
  await expect(admin.getByText(de('label.documents_list'))).toBeVisible()
  await signIn(page, 'student', '/documents')
  const required = group(page, 'label.upload_your_documents')
  await required.getByRole('button', { name: de('label.first_aid') }).click()
  const form = dialog(page, 'label.upload_a_file')
  const upload = form.getByRole('button', { name: de('btn.upload'), exact: true })
  await expect(form.getByLabel(de('form.title'))).not.toBeEditable()
  await upload.click()
  await expect(form.getByText('Dieses Feld muss ausgefüllt sein.')).toBeVisible()
  await form.locator('input[type=file]').setInputFiles(pdf)
  await school.fail({ path: '/students/1/own-documents', mode: 'drop', times: 9 })
  await upload.click()
  await expect(page.getByText(de('messages.no_internet_connection'))).toBeVisible()
  await school.mend()
  await upload.click()
  await answer(page, 'btn.resend')
  await expect(form).toHaveCount(0)
  await expect(required).toHaveCount(0)
  await expect(group(page, 'label.your_documents')).toContainText(de('label.first_aid'))

  await expect(admin.getByRole('main')).toContainText(de('label.first_aid'))
  await follow(admin, '/students/1')
  const handedIn = admin.getByRole('listitem').filter({ hasText: de('label.first_aid') })
  await expect(handedIn.getByRole('img', { name: de('btn.yes') })).toBeVisible()
})
