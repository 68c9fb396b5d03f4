import { findPaymentAwaitingConfirmation, type Product } from '@/services/purchase'

const BUYER_KIND = 'training'
const COMPANION_KIND = 'trainingCompanion'
/** Stands between the ticket's id and the part of it that is bought, see below. */
const PART_SEPARATOR = '-'

interface TicketProductOptions {
  /** The ticket is for a companion who is added later. Such a ticket can be bought although the user has one. */
  isForCompanion: boolean
  /**
   * Identifies an upgrade, or the chosen exams of an exam ticket. They are products of their own, since the user may have paid
   * for the same ticket before.
   */
  part?: number | string
  name?: string
}

export const createTicketProduct = (
  ticketId: number,
  { isForCompanion, part, name }: TicketProductOptions,
): Product => ({
  kind: isForCompanion ? COMPANION_KIND : BUYER_KIND,
  id: part ? `${ticketId}${PART_SEPARATOR}${part}` : ticketId,
  name,
})

/** Whether the server hasn't confirmed a payment for this ticket yet, be it for the ticket itself, a companion or an upgrade. */
export function isTicketAwaitingConfirmation(ticketId: number): boolean {
  const payment = findPaymentAwaitingConfirmation(({ product: { kind, id } }) => {
    const [productTicketId] = String(id).split(PART_SEPARATOR)
    return [BUYER_KIND, COMPANION_KIND].includes(kind) && productTicketId === String(ticketId)
  })
  return payment !== undefined
}
