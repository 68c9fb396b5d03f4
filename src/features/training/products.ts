import { findPaymentAwaitingConfirmation, type Product } from '@/services/purchase'

const BUYER_KIND = 'training'
const COMPANION_KIND = 'trainingCompanion'

/** Stands between the ticket's id and the `variant`, see below. */
const VARIANT_SEPARATOR = '-'

interface TicketProductOptions {
  /**
   * Whether the ticket is for a companion who is added later. The user can buy such a ticket although they have one.
   */
  isForCompanion: boolean
  /**
   * For an upgrade, the id of the order that it replaces. For an exam ticket, the ids of the chosen exams. These are
   * products of their own, since the user may have paid for the same ticket before.
   */
  variant?: number | string
  name?: string
}

export const createTicketProduct = (
  ticketId: number,
  { isForCompanion, variant, name }: TicketProductOptions,
): Product => ({
  kind: isForCompanion ? COMPANION_KIND : BUYER_KIND,
  id: variant ? `${ticketId}${VARIANT_SEPARATOR}${variant}` : ticketId,
  name,
})

/**
 * Whether the user has paid for this ticket, for a companion or for an upgrade, and the server hasn't confirmed the
 * payment yet.
 */
export function isTicketAwaitingConfirmation(ticketId: number): boolean {
  const payment = findPaymentAwaitingConfirmation(({ product: { kind, id } }) => {
    const [productTicketId] = String(id).split(VARIANT_SEPARATOR)
    return [BUYER_KIND, COMPANION_KIND].includes(kind) && productTicketId === String(ticketId)
  })
  return payment !== undefined
}
