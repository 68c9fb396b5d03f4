import { findUnconfirmedPayment, type Product } from '@/services/purchase'

/** The ticket of a companion who is added later is a separate product: it can be bought although the user has a ticket. */
export const createTicketProduct = (id: number, isForCompanion: boolean, name?: string): Product => ({
  kind: isForCompanion ? 'trainingCompanion' : 'training',
  id,
  name,
})

/** Whether the server hasn't confirmed a payment for this ticket yet, be it for the ticket itself, a companion or an upgrade. */
export function isTicketAwaitingConfirmation(ticketId: number): boolean {
  const payment = findUnconfirmedPayment(({ product: { kind, id } }) => {
    // The id of an upgrade or an exam continues after a dash.
    const [productTicketId] = String(id).split('-')
    return kind.startsWith('training') && productTicketId === String(ticketId)
  })
  return payment !== undefined
}
