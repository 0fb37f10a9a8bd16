import { ApiClient, needsData } from './http'

interface CardPayment {
  /** Euros. */
  amount: number
  /** Whose balance it goes to; none for other clients, who are named instead. */
  student: number | null
  clientName: string | null
}

/** Payments by card at the office. */
export const TerminalApi = {
  createConnectionToken: () => ApiClient.call<{ secret: string }>('terminal/connection-token', {}, needsData),
  createPaymentIntent: (payment: CardPayment) =>
    ApiClient.post<{ client_secret: string }>('terminal/payment-intent', payment, needsData),
  /** Takes the money of a card that was charged. */
  capturePaymentIntent: (id: string, studentId: number | null) =>
    ApiClient.call(
      'terminal/capture-payment-intent',
      { payment_intent_id: id },
      { isToldByCaller: true, studentId },
    ),
}
