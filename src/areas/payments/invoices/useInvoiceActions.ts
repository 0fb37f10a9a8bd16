import { snackbar } from '@/composables/snackbar'
import { useSubmit } from '@/composables/useSubmit'
import { saveDocuments } from '@/helpers/documents'
import { t } from '@/locales/I18n'
import { InvoicesApi, type Invoice } from '@/services/InvoicesApi'

/** The folder on phones. */
export const invoicesFolder = 'Rechnungen'

export function useInvoiceDownload() {
  const { submit, isBusyWith } = useSubmit({
    send: ({ id }: Invoice) => InvoicesApi.downloadInvoice(id),
    done: (content, { fileName: name }) => void saveDocuments([{ name, content }], invoicesFolder),
  })
  return { download: submit, isDownloading: isBusyWith }
}

/** For an answer that was lost: the invoice, if it has come that far. */
export async function invoiceThat(state: 'isPaid' | 'isCanceled', id: Invoice['id']) {
  const found = await InvoicesApi.loadItem(id)
  return found && (found.data[state] ? found : 'unsent')
}

/**
 * What staff do with an invoice; `changed` gets it as it is then. When a colleague was quicker, or the answer was lost,
 * `refresh` shows how it stands.
 */
export function useInvoiceActions(changed: (invoice: Invoice) => unknown, refresh: () => unknown) {
  const { submit: send, isBusyWith: isSending } = useSubmit({
    question: ({ isSentToStudent }: Invoice) =>
      isSentToStudent && {
        title: t('label.invoice_already_sent'),
        text: t('label.do_you_want_to_send_invoice_again'),
        action: t('btn.send'),
      },
    send: ({ id }) => InvoicesApi.sendInvoice(id),
    done(invoice: Invoice) {
      changed(invoice)
      snackbar.success(t('label.invoice_sent'), 5000)
    },
    failed: () => refresh(),
  })
  const { submit: cancel, isBusyWith: isCanceling } = useSubmit({
    question: ({ studentId }: Invoice) => ({
      title: t('label.invoice_cancellation_question'),
      text: t(
        studentId
          ? 'label.invoice_cancellation_description'
          : 'label.studentless_invoice_cancellation_description',
      ),
      action: t('btn.cancel_invoice'),
      cancel: t('btn.close'),
      isDestructive: true,
    }),
    send: ({ id }) => InvoicesApi.cancel(id),
    reread: ({ id }) => invoiceThat('isCanceled', id),
    done: changed,
    failed: () => refresh(),
  })
  return { ...useInvoiceDownload(), send, isSending, cancel, isCanceling }
}
