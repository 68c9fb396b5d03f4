import { awaited, type Product } from '@/services/purchase'

/** A companion's place is bought apart from the buyer's own. */
export const ticketProduct = (id: number, forCompanion: boolean, name?: string): Product => ({
  kind: forCompanion ? 'trainingCompanion' : 'training',
  id,
  name,
})

/** Whether anything for this ticket was paid that the server doesn't know of: a place, a companion's, an upgrade. */
export const isTicketConfirming = (ticketId: number) =>
  awaited(
    ({ product: { kind, id } }) => kind.startsWith('training') && String(id).split('-')[0] === String(ticketId),
  ) !== undefined
